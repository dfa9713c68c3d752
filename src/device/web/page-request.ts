import type { DeviceRequest, NativeRequestOptions, NativeResponse } from '../device-base';

/** Sends a request with the page's own means. The reply stays text, whatever it is: the caller reads it. */
export async function sendByPage(
  { url, xhrFields, signal }: DeviceRequest,
  options: NativeRequestOptions,
  credentials: RequestCredentials = xhrFields?.withCredentials ? 'include' : 'same-origin',
): Promise<NativeResponse> {
  const init: RequestInit = {
    method: options.method.toUpperCase(),
    headers: options.headers,
    credentials,
    cache: 'no-store',
    signal: firstOf([signal, options.timeout ? AbortSignal.timeout(options.timeout * 1000) : undefined]),
  };
  if (options.method === 'post') init.body = options.data;
  try {
    const reply = await fetch(url, init);
    const text = await reply.text();
    return { status: reply.status, data: text, error: text };
  } catch (error) {
    return { status: 0, error: String(error) };
  }
}

/** Not every phone's browser has `AbortSignal.any`. */
function firstOf(signals: (AbortSignal | undefined)[]): AbortSignal {
  const cut = new AbortController();
  for (const signal of signals) {
    if (signal?.aborted) cut.abort();
    else signal?.addEventListener('abort', () => cut.abort(), { once: true });
  }
  return cut.signal;
}
