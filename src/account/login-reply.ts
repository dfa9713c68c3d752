import { Response } from '../core/response';

/** What a request for a record may bring: the record, a failed `Response`, or text that is no answer of the service. */
export type Reply<T> = T | Response | string | null;

/** The record, unless the request failed or something else answered, for example the start page of a hotspot. */
export function recordOf<T extends object>(reply: Reply<T>): T | null {
  return reply && typeof reply === 'object' && !(reply instanceof Response) ? reply : null;
}

/** The platform itself refused the request because the login is over. */
export function isLoginRefused(reply: unknown): boolean {
  return reply instanceof Response && /^(登录已超时|您未授权访问)/.test(reply.message);
}

/** The account services answer "ok" or a sentence for the user; a failed request has one too. */
export type TextReply = string | Response;

export const messageOf = (reply: TextReply): string => (reply instanceof Response ? reply.message : reply);
