import type { NativeRequestOptions, NativeResponse } from '../device-base';

/** Sends a request with the page's own means. The reply stays text, whatever it is: the caller reads it. */
export async function sendByPage(
  url: string,
  options: NativeRequestOptions,
  credentials: RequestCredentials,
): Promise<NativeResponse> {
  const init: RequestInit = {
    method: options.method.toUpperCase(),
    headers: options.headers,
    credentials,
    cache: 'no-store',
    signal: options.timeout ? AbortSignal.timeout(options.timeout * 1000) : null,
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
