import type { MyPicker, PickerItem } from '../../my-picker';

/** What an editor tells its `onChange` handler. */
export interface EditorChangeEvent<Original = unknown> {
  dataType: 'array' | 'string' | 'number' | 'date' | 'datetime';
  /** The value before it became a text. */
  oirValue: Original;
  /** Several picked values are joined with ",". */
  value: string;
  text: string;
}

export type PickerChangeEvent = EditorChangeEvent<PickerItem[]>;

/** A field in which the user types or picks a text. */
export interface EditorControl {
  /** With `trigger` the change handler hears of a new value. */
  setValue(value: string | number | null | undefined, trigger?: boolean): void;
  getValue(): string;
  disable(): void;
  enable(): void;
  destroy?(): void;
}

export type Editor = MyPicker | EditorControl;

/**
 * How a field is laid out: in a drawer, as a row of a form that can be typed into ("direct"), as a row that only shows
 * its value ("indirect"), or by the screen itself ("custom", for pickers).
 */
export type EditorUIType = 'indrawer' | 'direct' | 'indirect' | 'custom';

const UI_TYPES: [className: string, type: EditorUIType][] = [
  ['filter_item', 'indrawer'],
  ['maineditoritem', 'indirect'],
  ['condition_item', 'custom'],
  ['editrow', 'direct'],
];

/** What all editors have in common. */
export interface EditorOptions {
  /** The field's element: it holds one of class "label" and one of class "controls". */
  container: HTMLElement;
  /** Stands in an empty field. */
  emptyText?: string;
  /** Taken from the container's class unless given. */
  editorUIType?: EditorUIType;
  isMustFill?: boolean;
}

export function getEditorUIType({ container, editorUIType }: EditorOptions): EditorUIType {
  return editorUIType || UI_TYPES.find(([name]) => container.classList.contains(name))?.[1] || 'direct';
}

/** The place of the editor inside its field. */
export function getControls({ container }: EditorOptions): HTMLElement {
  return container.querySelector<HTMLElement>('.controls') ?? container;
}

/** The field's name for a screen reader. */
export function getLabelText({ container }: EditorOptions): string {
  return container.querySelector('.label')?.textContent?.trim() ?? '';
}

export function markMustFill({ container, isMustFill }: EditorOptions): void {
  if (isMustFill) container.classList.add('mustfill');
}
