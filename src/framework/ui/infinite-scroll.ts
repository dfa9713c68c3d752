export interface InfiniteScroll {
  /** From now on "infinite" is reported on the element whenever its end comes near. */
  start(): void;
  destroy(): void;
}

const NEAR = 80;

const scrolls = new WeakMap<HTMLElement, InfiniteScroll>();

/** The one record of the element; asking for it changes nothing. */
export function infiniteScroll(element: HTMLElement): InfiniteScroll {
  const known = scrolls.get(element) ?? watchEnd(element);
  scrolls.set(element, known);
  return known;
}

function watchEnd(element: HTMLElement): InfiniteScroll {
  let reportedHeight = 0;
  const onScroll = () => {
    const isNear = element.scrollHeight - element.scrollTop - element.clientHeight < NEAR;
    if (!isNear) reportedHeight = 0;
    if (!isNear || reportedHeight === element.scrollHeight) return;
    reportedHeight = element.scrollHeight;
    element.dispatchEvent(new CustomEvent('infinite'));
  };
  return {
    start: () => element.addEventListener('scroll', onScroll, { passive: true }),
    destroy: () => element.removeEventListener('scroll', onScroll),
  };
}
