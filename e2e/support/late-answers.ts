import type { Page, Request, Route } from '@playwright/test';

interface HeldRequest {
  isAsked: Promise<Request>;
  /** Lets the platform answer, or answers in its place. */
  answer: (body?: string) => void;
}

/** Holds the next request that fits, as a slow line does, or so many of them. */
export async function holdAnswer(page: Page, request: RegExp, times = 1): Promise<HeldRequest> {
  let answer: HeldRequest['answer'] = () => {};
  const isAnswered = new Promise<string | undefined>((resolve) => (answer = resolve));
  const hold = async (route: Route) => {
    const body = await isAnswered;
    // Its page may have given it up.
    await (body === undefined ? route.continue() : route.fulfill({ body })).catch(() => {});
  };
  await page.route(request, hold, { times });
  return { isAsked: page.waitForRequest(request), answer };
}

/** The scripts of other screens come only when they are let go. */
export const holdScripts = (page: Page): Promise<HeldRequest> => holdAnswer(page, /\.js$/, Infinity);
