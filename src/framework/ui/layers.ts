/** Something that lies over the page and holds the keyboard's focus: a dialog, sheet, panel, popup or picker. */
export interface Layer {
  readonly element: HTMLElement;
  readonly close: () => void;
  /** What the Escape key does; `close` when none is given. */
  readonly dismiss?: () => void;
  /** What becomes of the layer when another screen comes; without this it stays. */
  readonly onScreenLeft?: () => void;
  /** Lies above all other layers, whatever opened last, and a back press closes it. */
  readonly isModal?: boolean;
}

interface OpenLayer extends Layer {
  opener: Element | null;
}

const CONTROLS = 'a[href], button, input, select, textarea, [tabindex="0"]';

const openLayers: OpenLayer[] = [];

/** Puts the focus into the layer, on `first` or on the dialog itself, whose name is then read out. */
export function enterLayer(layer: Layer, first = findDialog(layer.element)): void {
  if (openLayers.some(({ element }) => element === layer.element)) return;
  if (openLayers.length === 0) document.addEventListener('keydown', onKeyDown);
  openLayers.push({ ...layer, opener: document.activeElement });
  if (first.tabIndex < 0) first.tabIndex = -1;
  if (topLayer()?.element === layer.element) first.focus({ preventScroll: true });
}

/** Gives the focus back to what had it when the layer opened. */
export function leaveLayer(element: HTMLElement): void {
  const index = openLayers.findIndex((layer) => layer.element === element);
  if (index < 0) return;
  const [{ opener }] = openLayers.splice(index, 1);
  for (const layer of openLayers) if (element.contains(layer.opener)) layer.opener = opener;
  if (openLayers.length === 0) document.removeEventListener('keydown', onKeyDown);

  const focused = document.activeElement;
  const isLost = !focused || focused === document.body || element.contains(focused);
  if (isLost && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
}

export function topLayer(): Layer | undefined {
  return modalLayers().at(-1) ?? openLayers.at(-1);
}

export function openLayer(element: object): Layer | undefined {
  return openLayers.find((layer) => layer.element === element);
}

/** Takes away what belongs to the screen that is left. */
export function leaveScreen(): void {
  // An iPhone takes a field away without a word: it would still show what was typed last, and the form would send the old.
  const focused = document.activeElement;
  if (focused instanceof HTMLElement && focused.matches('input, textarea')) focused.blur();
  for (const layer of [...openLayers]) layer.onScreenLeft?.();
}

export function closeLayers(): void {
  for (const layer of [...openLayers].reverse()) layer.close();
}

export function modalLayers(): Layer[] {
  return openLayers.filter((layer) => layer.isModal);
}

const findDialog = (element: HTMLElement) => element.querySelector<HTMLElement>('[role=dialog]') ?? element;

function onKeyDown(event: KeyboardEvent): void {
  const layer = topLayer();
  if (!layer) return;
  if (event.key === 'Escape') {
    event.preventDefault();
    (layer.dismiss ?? layer.close)();
  } else if (event.key === 'Tab') {
    keepFocusInside(layer.element, event);
  }
}

function keepFocusInside(element: HTMLElement, event: KeyboardEvent): void {
  const controls = [...element.querySelectorAll<HTMLElement>(CONTROLS)].filter(
    (control) => control.tabIndex >= 0 && !control.matches(':disabled') && control.getClientRects().length > 0,
  );
  const focused = document.activeElement;
  const isInside = controls.some((control) => control === focused);
  const edge = event.shiftKey ? controls[0] : controls.at(-1);
  if (isInside && focused !== edge) return;
  event.preventDefault();
  (event.shiftKey ? controls.at(-1) : controls[0])?.focus();
}
