const ENTITIES: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&nbsp;': '\u00a0', '&amp;': '&' };

/** What a client has escaped on its way. */
export const decode = (text: string): string => text.replace(/&(?:lt|gt|nbsp|amp);/g, (one) => ENTITIES[one]);
