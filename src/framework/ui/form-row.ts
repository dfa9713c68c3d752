const CONTROLS = 'a, button, input, select, textarea, [aria-haspopup], [role]';
const FIELDS = 'input, select, textarea, [aria-haspopup]';

/** A row of a form is its field as a whole: a tap on the label or beside the text opens or focuses it. */
export function openFieldOfRow({ target, defaultPrevented }: Event): void {
  if (!(target instanceof Element) || defaultPrevented) return;
  const row = target.closest('.form-row');
  if (!row || row.matches('.disabled') || row.contains(target.closest(CONTROLS))) return;
  // The browser itself hands on the tap on a label that belongs to a field.
  if (target.closest('label')?.control) return;
  const field = row.querySelector<HTMLElement>(FIELDS);
  if (!field || field.matches(':disabled, [disabled]')) return;
  const isTyped = !field.ariaHasPopup && !field.matches('[type=checkbox], [type=radio], [type=file]');
  if (isTyped) field.focus();
  else field.click();
}
