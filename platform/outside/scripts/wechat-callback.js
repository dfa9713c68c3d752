// Notes where the user came from, so that the client can resume there after the login, and hands code and state on.
{
  const BACK_KEY = 'wechatauthbackEBDAA0';
  const stored = JSON.parse(sessionStorage.getItem('tempbzyh_ThirdPartAuthBY6T') ?? 'null');
  const before = decodeURIComponent(stored?.bn7yd?.BeforeAuthPath ?? '');
  const clientRoot = new URL('.', location.href);
  if (before && !before.includes('login')) {
    localStorage.setItem(BACK_KEY, new URL(before.replace(/^\//, ''), clientRoot).href);
  } else {
    localStorage.removeItem(BACK_KEY);
  }
  location.replace(new URL(`wechatauth/1${location.search}`, clientRoot));
}
