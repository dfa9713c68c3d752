/** The answer of most device operations. A failed operation resolves with `success` false, it does not reject. */
export interface DeviceResult<T = unknown> {
  success: boolean;
  data?: T;
  /** A short text that says what failed. */
  error?: string | null;
  exception?: unknown;
}

/** The answer of a gated operation that the user has not allowed. `length` is there for callers that count picks. */
export interface DeviceRefusal {
  success: false;
  error: 'unauthorized';
  length: 0;
}
