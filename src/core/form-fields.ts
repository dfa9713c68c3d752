type RequestFields = Record<string, string | string[]>;

/** A record as the text of a form. No device encodes it itself: each has its own idea of a list. */
export function toFormText(data: object): string {
  const text = new URLSearchParams();
  for (const [name, value] of Object.entries(toFormFields(data))) {
    for (const single of [value].flat()) text.append(name, single);
  }
  return text.toString();
}

/**
 * Turns a record into form fields: `d[x]`, `e[0]`, and below the first level `json[Tags][]` for the plain elements of a
 * list. A field with a list as its value is sent once per element.
 */
function toFormFields(data: object): RequestFields {
  const fields: RequestFields = {};
  for (const [name, value] of Object.entries(data)) {
    if (isNested(value)) {
      for (const [key, member] of Object.entries(value)) addField(fields, `${name}[${key}]`, member);
    } else if (value !== null) {
      addField(fields, name, value);
    }
  }
  return fields;
}

function addField(fields: RequestFields, name: string, value: unknown): void {
  if (typeof value === 'function') return;
  if (Array.isArray(value)) {
    const texts = value.filter((element) => !isNested(element) && typeof element !== 'function').map(toText);
    if (texts.length > 0) fields[`${name}[]`] = texts;
    value.forEach((element, index) => isNested(element) && addField(fields, `${name}[${index}]`, element));
  } else if (isNested(value)) {
    for (const [key, member] of Object.entries(value)) addField(fields, `${name}[${key}]`, member);
  } else {
    fields[name] = toText(value);
  }
}

const isNested = (value: unknown): value is object => typeof value === 'object' && value !== null;

const toText = (value: unknown) => (value == null ? '' : String(value));
