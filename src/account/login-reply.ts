import { isLostReply, NO_REPLY, Response } from '../core/response';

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

/** `isLostReply` for text answers, where any sentence is one. */
export function isAnswerLost(reply: TextReply): boolean {
  return typeof reply === 'string' ? messageOf(reply) === NO_REPLY : isLostReply(reply);
}

/** What the user reads of an answer that isn't the wanted one. Empty when it says nothing. */
export function messageOf(reply: string | object | false | null): string {
  const message = typeof reply === 'string' ? reply : ((reply as { message?: string } | null)?.message ?? '');
  // Markup or a cut-off record in place of a sentence is no word of the platform.
  return /^\s*[<{[]/.test(message) ? NO_REPLY : message;
}
