import { Response } from '../../core/response';

/** The result of a file operation, which may fail with an exception of its plug-in. */
export class PhoneResponse<T = unknown> extends Response<T> {
  exception(error: unknown, message: string | null = null): this {
    console.error('发生异常', error);
    return this.error(message);
  }
}
