// For pages that have nothing but a DOM library with its `$.ajax`: requests that time out are sent again, with a little
// more time on each try. Load it after the library, and set `dispatch.loginCheckUrl` to the login check of the mobile API.
(function ($) {
  var BASE_TIMEOUT = 10000;
  var LONGEST_TIMEOUT = 15000;
  var MAX_RETRY = 3;
  var send = $.ajax;

  var dispatch = {
    loginCheckUrl: '',
    /** Keys of the requests under way. */
    requestlist: [],
    /** Requests that were given up. */
    retrylist: [],
    call: call,
  };

  /** A copy of lists and records through all levels; anything else is shared. */
  function myClone(value) {
    if (Array.isArray(value)) return value.map(myClone);
    if (Object.prototype.toString.call(value) !== '[object Object]') return value;
    return Object.keys(value).reduce(function (copy, name) {
      copy[name] = myClone(value[name]);
      return copy;
    }, {});
  }

  function call(options) {
    if (!options.url) {
      alert('Ajax请求必须包含url');
      return;
    }
    var request = Object.assign({ requestkey: Date.now(), maxRetry: MAX_RETRY, retrytimes: -1 }, options);
    request.needretry = false;
    request.retrytimes = request.disableRetry ? 99999 : request.retrytimes + 1;
    request.timeout = request.disableRetry
      ? BASE_TIMEOUT + 10000
      : Math.min(BASE_TIMEOUT + 1000 * request.retrytimes, LONGEST_TIMEOUT);
    request.oconfig = myClone(request);
    dispatch.requestlist.push(request.requestkey);
    send.call($, prepare(request));
  }

  function prepare(request) {
    var whenChecked = Promise.resolve();
    return Object.assign({ method: 'POST', xhrFields: { withCredentials: true } }, request, {
      async: true,
      url: request.url + (request.url.indexOf('?') < 0 ? '?' : '&') + 'tsmp=',
      success: function (reply) {
        var result = request.aftercall ? request.aftercall(reply) : reply;
        try {
          if (result && request.success) request.success(result);
        } catch (error) {
          console.error(error);
        }
      },
      error:
        request.error ||
        function (reply, textStatus) {
          if (textStatus === 'timeout') request.needretry = !request.disableRetry;
          else if (reply.status !== 403) whenChecked = checkLogin(request);
        },
      complete: function () {
        whenChecked.then(function () {
          finish(request);
        });
      },
    });
  }

  /** With a login that still stands, the failure is the server's answer; otherwise the request is worth another try. */
  function checkLogin(request) {
    return new Promise(function (resolve) {
      var isLoggedIn = false;
      send.call($, {
        url: dispatch.loginCheckUrl,
        method: 'GET',
        dataType: 'json',
        xhrFields: { withCredentials: true },
        success: function (reply) {
          isLoggedIn = !!reply && reply.IsSuccess === true;
        },
        complete: function () {
          request.needretry = !isLoggedIn;
          resolve();
        },
      });
    });
  }

  function finish(request) {
    dispatch.requestlist.splice(dispatch.requestlist.indexOf(request.requestkey), 1);
    if (!request.needretry) return;
    if (request.retrytimes < request.maxRetry) call(request.oconfig);
    else dispatch.retrylist.push(request.oconfig);
  }

  $.ajax = call;
  window.dispatch = dispatch;
  window.myClone = myClone;
})(window.jQuery || window.$);
