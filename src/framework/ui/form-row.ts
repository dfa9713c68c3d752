const CONTROLS = 'a, button, input, select, textarea, label[for], [aria-haspopup], [role]';
const FIELDS = 'input, select, textarea, [aria-haspopup]';

/** A row of a form is its field as a whole: a tap on the label or beside the text opens or focuses it. */
export function openFieldOfRow({ target, defaultPrevented }: Event): void {
  const row = target instanceof Element && !defaultPrevented ? target.closest('.form-row') : null;
  if (!row || row.matches('.disabled') || row.contains((target as Element).closest(CONTROLS))) return;
  const field = row.querySelector<HTMLElement>(FIELDS);
  if (!field || field.matches(':disabled, [disabled]')) return;
  const isTyped = !field.ariaHasPopup && !field.matches('[type=checkbox], [type=radio], [type=file]');
  if (isTyped) field.focus();
  else field.click();
}
