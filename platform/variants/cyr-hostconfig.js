// All services stand behind the one address that the page came from. The order code names the company's instance.
(function () {
  var shared = [
    'validcode',
    'portal',
    'registe',
    'mobile',
    'action',
    'marketing',
    'publickvrp',
    'marketingstore',
    'announce',
  ];
  var ordered = ['kvoa', 'fvnt', 'doc', 'kvrp', 'kvrp3', 'analysis', 'vlx'];

  shared.forEach(function (key) {
    ExternalHost[key] = scheme + location.host + '/' + key;
  });
  ordered.forEach(function (key) {
    ExternalHost[key] = scheme + location.host + '/' + key + '/{ordercode}';
  });
})();
