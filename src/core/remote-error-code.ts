/** Why a call failed. */
export const RemoteErrorCode = {
  RetryOut: 'retryout',
  NoNet: 'nonet',
  Timeout: 'timeout',
  NoAuth: 'noauth',
  LoginOut: 'loginout',
  /** No reply at all: a dead network, a time-out, a refused connection. */
  Code0: 'noresponse',
  Code404: '404',
  Code503: '503',
  Code401: '401',
  Code403: '403',
  Abort: 'abort',
  Error: 'error',
} as const;

export type RemoteErrorCode = (typeof RemoteErrorCode)[keyof typeof RemoteErrorCode];
