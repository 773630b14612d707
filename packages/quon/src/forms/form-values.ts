/**
 * The values of a form by field name, as the form would submit them. A name that can have several
 * values has a list.
 */
export type FormValues = Record<string, FormDataEntryValue | FormDataEntryValue[]>;

export type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

/** Returns the enabled fields. Several can have the same name, such as the options of a choice. */
export function fieldsOf(form: HTMLFormElement, name?: string): Field[] {
  const fields = ([...form.elements] as Field[]).filter(
    (field) => field.matches('input, select, textarea') && !field.matches(':disabled'),
  );
  return fields.filter((field) => (name === undefined ? field.name : field.name === name));
}

export function readForm(form: HTMLFormElement): FormValues {
  const data = new FormData(form);
  /** Returns the name with its value, or nothing if the field has no value. */
  const entriesOf = (name: string): [string, FormValues[string]][] => {
    // An empty file field would submit an empty file.
    const values = data
      .getAll(name)
      .filter((value) => typeof value === 'string' || value.name !== '');
    if (mayHoldSeveral(fieldsOf(form, name))) return [[name, values]];
    return values.slice(0, 1).map((value) => [name, value]);
  };
  const names = new Set(data.keys());
  return Object.fromEntries([...names].flatMap(entriesOf));
}

const mayHoldSeveral = (fields: Field[]) =>
  fields.some((field) => field.matches('select[multiple], [type="file"][multiple]')) ||
  fields.filter((field) => field.type !== 'radio').length > 1;
