/** The link in a description that leads to the files of a bill or a form. */
export interface FilesLink {
  text: string;
  address: string;
  /** "mobile" on links to forms whose files a phone may list. */
  device: string;
}

export interface Description {
  html: string;
  /** The same without the link to the files, for when they are listed. */
  htmlWithoutLink: string;
  filesLink: FilesLink | null;
}

/**
 * Reads the markup of a description in a document without a window, where nothing loads or runs. Its links become plain
 * elements that keep their address, for the screen opens them signed in; wide tables scroll in a box of their own.
 */
export function readDescription(markup: string | null | undefined, linkTexts: readonly string[]): Description {
  const { body } = new DOMParser().parseFromString(`<body>${markup ?? ''}`, 'text/html');
  const anchors = [...body.querySelectorAll('a')];
  const found = anchors.find((anchor) => linkTexts.includes(anchor.textContent ?? ''));
  const filesLink = found && {
    text: found.textContent ?? '',
    address: found.getAttribute('href') ?? '',
    device: found.getAttribute('device') ?? '',
  };
  const replaced = new Map(anchors.map((anchor) => [anchor, toSpan(anchor)]));
  for (const table of body.querySelectorAll('table')) {
    const box = body.ownerDocument.createElement('div');
    box.className = 'table-wrap';
    box.tabIndex = 0;
    table.replaceWith(box);
    box.append(table);
  }
  const html = body.innerHTML.trim();
  if (found) dropWithEmptyParents(replaced.get(found)!, body);
  return { html, htmlWithoutLink: body.innerHTML.trim(), filesLink: filesLink ?? null };
}

function toSpan(anchor: HTMLAnchorElement): HTMLElement {
  const span = anchor.ownerDocument.createElement('span');
  for (const { name, value } of anchor.attributes) span.setAttribute(name, value);
  if (anchor.hasAttribute('href')) {
    span.setAttribute('role', 'link');
    span.tabIndex = 0;
  }
  span.append(...anchor.childNodes);
  anchor.replaceWith(span);
  return span;
}

/** A paragraph that held nothing else would leave a gap. */
function dropWithEmptyParents(element: Element, root: Element): void {
  const parent = element.parentElement;
  element.remove();
  if (parent && parent !== root && !parent.textContent?.trim() && parent.children.length === 0) {
    dropWithEmptyParents(parent, root);
  }
}
