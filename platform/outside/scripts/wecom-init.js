// Keeps the WeCom sign-in record for the client and goes on to the screen that was asked for.
(async () => {
  const query = new URLSearchParams(location.search);
  const code = query.get('authCacheCode');
  if (code) {
    const reply = await fetch(`/mobile/api/WeCom/GetAuthAppend?authCacheCode=${encodeURIComponent(code)}`, {
      method: 'POST',
    });
    const { data } = await reply.json();
    if (data) localStorage.setItem('tempbzyh_WeComLoginAuth', JSON.stringify(data));
  }
  const target = new URL((query.get('goback') ?? '').replace(/^\//, ''), new URL('..', location.href));
  if (target.origin === location.origin) location.replace(target);
})();
