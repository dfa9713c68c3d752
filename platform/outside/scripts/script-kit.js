// Stands in for the script kits of WeChat and WeCom. It notes every call in `wx.calls` and answers with success, unless
// `wx.answers` says otherwise: `wx.answers.chooseImage = { outcome: 'cancel' }`.
(() => {
  const calls = [];
  // Handed out as wx.answers by reference. Set members on it; assigning a new object to wx.answers
  // would leave operation reading this one.
  const answers = {};
  const pictures = new Map();
  let clipboard = '';
  let configured;

  // What a successful call returns beside errMsg. A name without an entry here, such as
  // previewImage, answers with errMsg alone.
  const defaults = {
    checkJsApi: ({ jsApiList = [] }) => ({ checkResult: Object.fromEntries(jsApiList.map((name) => [name, true])) }),
    chooseImage: async ({ count = 1 }) => ({ localIds: await Promise.all(Array.from({ length: count }, paint)) }),
    uploadImage: async ({ localId }) => ({ serverId: await upload(pictures.get(localId)) }),
    getLocalImgData: ({ localId }) => readAsDataUrl(pictures.get(localId)).then((localData) => ({ localData })),
    // void keeps the assigned text out of the reply: spreading the string "ab" would add the
    // members 0: "a" and 1: "b".
    setClipboardData: ({ data }) => void (clipboard = data),
    getClipboardData: () => ({ data: clipboard }),
  };

  /** Calls one of success, fail and cancel, and complete, as the kits do. */
  function operation(name) {
    return async (options = {}) => {
      calls.push({ name, options });
      const { outcome = 'success', result } = answers[name] ?? {};
      const text = { success: 'ok', fail: 'fail', cancel: 'cancel' }[outcome];
      // A result set in answers replaces the default, which then doesn't run. With fail or cancel
      // it doesn't run either, so a cancelled chooseImage paints no picture.
      const own = outcome === 'success' ? (result ?? (await defaults[name]?.(options))) : result;
      // For a cancelled chooseImage errMsg is "chooseImage:cancel". The own members come last, so
      // a result may bring an errMsg that replaces it.
      const reply = { errMsg: `${name}:${text}`, ...own };
      // The outcome is also the name of the callback, so it has to be success, fail or cancel.
      // complete follows with the same reply.
      options[outcome]?.(reply);
      options.complete?.(reply);
    };
  }

  async function paint() {
    const canvas = new OffscreenCanvas(640, 480);
    const pen = canvas.getContext('2d');
    pen.fillStyle = `hsl(${pictures.size * 70} 40% 55%)`;
    pen.fillRect(0, 0, canvas.width, canvas.height);
    const localId = `local-${pictures.size + 1}`;
    pictures.set(localId, await canvas.convertToBlob({ type: 'image/jpeg' }));
    return localId;
  }

  async function upload(picture) {
    const form = new FormData();
    form.append('file', picture, 'picture.jpg');
    // The mediaId of this answer is what uploadImage gives the page as serverId.
    const reply = await fetch('/outside/wecom/media', { method: 'POST', body: form });
    return (await reply.json()).mediaId;
  }

  function readAsDataUrl(blob) {
    return new Promise((resolve) => {
      const reader = new FileReader();
      reader.onload = () => resolve(reader.result);
      reader.readAsDataURL(blob);
    });
  }

  const names = [
    'checkJsApi',
    'chooseImage',
    'uploadImage',
    'downloadImage',
    'getLocalImgData',
    'previewImage',
    'previewFile',
    'setClipboardData',
    'getClipboardData',
    'getNetworkType',
    'openLocation',
    'getLocation',
    'updateAppMessageShareData',
    'updateTimelineShareData',
    'closeWindow',
  ];

  window.wx = {
    calls,
    answers,
    /** Without a signature the kit reports an error, as the real ones do. */
    config(options) {
      calls.push({ name: 'config', options });
      // A signature only has to be present; its value isn't checked. Setting answers.config to the
      // outcome fail refuses a signed call too.
      const isRight = Boolean(options.signature) && answers.config?.outcome !== 'fail';
      configured = { isRight, error: { errMsg: 'config:invalid signature' } };
      setTimeout(() => (isRight ? wx.onReady?.() : wx.onError?.(configured.error)));
    },
    ready(callback) {
      wx.onReady = callback;
      if (configured?.isRight) setTimeout(callback);
    },
    error(callback) {
      wx.onError = callback;
      if (configured && !configured.isRight) setTimeout(callback, 0, configured.error);
    },
    miniProgram: { navigateTo: operation('navigateTo') },
    ...Object.fromEntries(names.map((name) => [name, operation(name)])),
  };
})();
