import { PDFDocument } from '@cantoo/pdf-lib';
import { type FieldData, fieldKinds } from '@vandrel/pdf/fields';
import { formEngine } from '@vandrel/pdf/write';
import { type Bytes, embedTypeface, savePdf } from '@vandrel/sandbox/pdf';

/** What the fields of a form are about; of those that were made elsewhere, only which are for signatures. */
export async function fieldsIn(file: Bytes): Promise<FieldData[]> {
  const { fields } = await formEngine.read(file);
  return fields.map(({ kind, places }) => ({ ...(kind === fieldKinds.signature && { type: kind }), ...places[0]?.data }));
}

/** What has to be filled in, and is not. */
export async function missingIn(file: Bytes): Promise<string[]> {
  const { fields } = await formEngine.read(file);
  const texts: readonly string[] = [fieldKinds.text, fieldKinds.custom];
  const areEmpty = fields.filter(({ kind, isRequired, value }) => texts.includes(kind) && isRequired && !value.trim());
  return areEmpty.map(({ name, places }) => places[0]?.data.name ?? name);
}

/** Nobody changes what is filled in for them. */
export async function withFilledFields(file: Bytes, valueFor: (data: FieldData) => string | undefined): Promise<Bytes> {
  const { fields } = await formEngine.read(file);
  const values = fields.map(({ name, places }) => ({ name, value: valueFor(places[0]?.data ?? {}) }));
  const known = values.filter(({ value }) => value !== undefined);
  if (known.length === 0) return file;
  const document = await PDFDocument.load(file);
  const font = await embedTypeface(document);
  for (const { name, value } of known) {
    const field = document.getForm().getTextField(name);
    field.setText(value);
    // As large as fits: a long name would be cut off.
    for (const part of [field.acroField, ...field.acroField.getWidgets()])
      part.setDefaultAppearance((part.getDefaultAppearance() ?? '/F 0 Tf 0 g').replace(/[\d.]+(?= Tf)/, '0'));
    field.updateAppearances(font);
    field.enableReadOnly();
  }
  return savePdf(document);
}
