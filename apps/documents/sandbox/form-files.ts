import { PDFDocument } from '@cantoo/pdf-lib';
import { type FieldData, fieldKinds } from '@vandrel/pdf/fields';
import { formEngine } from '@vandrel/pdf/write';
import { type Bytes, embedTypeface, savePdf } from '@vandrel/sandbox/pdf';

/**
 * Returns the data of a form's fields. In forms that were created with other software, only
 * signature fields have any.
 */
export async function fieldsIn(file: Bytes): Promise<FieldData[]> {
  const { fields } = await formEngine.read(file);
  return fields.map(({ kind, places }) => ({
    ...(kind === fieldKinds.signature && { type: kind }),
    ...places[0]?.data,
  }));
}

/** Returns the names of required fields that are empty. */
export async function missingIn(file: Bytes): Promise<string[]> {
  const { fields } = await formEngine.read(file);
  const texts: readonly string[] = [fieldKinds.text, fieldKinds.custom];
  const areEmpty = fields.filter(
    ({ kind, isRequired, value }) => texts.includes(kind) && isRequired && !value.trim(),
  );
  return areEmpty.map(({ name, places }) => places[0]?.data.name ?? name);
}

/** Returns the file with the known values filled in. These fields are read-only for the reader. */
export async function withFilledFields(
  file: Bytes,
  valueFor: (data: FieldData) => string | undefined,
): Promise<Bytes> {
  const { fields } = await formEngine.read(file);
  const values = fields.map(({ name, places }) => ({
    name,
    value: valueFor(places[0]?.data ?? {}),
  }));
  const known = values.filter(({ value }) => value !== undefined);
  if (known.length === 0) return file;
  const document = await PDFDocument.load(file);
  const font = await embedTypeface(document);
  for (const { name, value } of known) {
    const field = document.getForm().getTextField(name);
    field.setText(value);
    // Font size 0 makes the text as large as the field allows. With a fixed size, a long name would
    // be cut off.
    for (const part of [field.acroField, ...field.acroField.getWidgets()])
      part.setDefaultAppearance(
        (part.getDefaultAppearance() ?? '/F 0 Tf 0 g').replace(/[\d.]+(?= Tf)/, '0'),
      );
    field.updateAppearances(font);
    field.enableReadOnly();
  }
  return savePdf(document);
}
