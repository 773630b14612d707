import {
  PDFCheckBox,
  type PDFDocument,
  PDFDropdown,
  type PDFField,
  PDFName,
  PDFOptionList,
  PDFRadioGroup,
  PDFSignature,
  PDFTextField,
} from '@cantoo/pdf-lib';
import { textAppearanceProvider } from './drawing';
import { embedTypeface, withoutUnwritableMarks } from './typeface';
import { drawSignatureLine } from './widgets';

const ticked = 'true';

type Choice = PDFDropdown | PDFOptionList;
export const isChoice = (field: PDFField): field is Choice =>
  field instanceof PDFDropdown || field instanceof PDFOptionList;

/** Returns the value of a field. Several selected options are separated by line breaks. */
export function valueIn(field: PDFField): string {
  if (field instanceof PDFTextField) return field.acroField.getValue()?.decodeText() ?? '';
  if (field instanceof PDFCheckBox) return field.isChecked() ? ticked : '';
  if (field instanceof PDFRadioGroup) return field.getSelected() ?? '';
  return isChoice(field) ? selectedNamesIn(field).join('\n') : '';
}

/** Returns the selected options as users see them. The file may store other values for them. */
function selectedNamesIn(field: Choice): string[] {
  const options = field.acroField.getOptions();
  return field.getSelected().map((storedValue) => {
    const option = options.find(({ value }) => value.decodeText() === storedValue);
    return option?.display.decodeText() ?? storedValue;
  });
}
/** Selects options by their names, and stores the values that the file has for them. */
function selectByName(field: Choice, names: string[]): void {
  field.select(names);
  const options = field.acroField.getOptions();
  const storedValues = field.acroField.getValues().map((name) => {
    const option = options.find(({ display }) => display.decodeText() === name.decodeText());
    return option?.value ?? name;
  });
  const [onlyValue, ...otherValues] = storedValues;
  const hasOneValue = onlyValue && otherValues.length === 0;
  field.acroField.dict.set(
    PDFName.of('V'),
    hasOneValue ? onlyValue : field.doc.context.obj(storedValues),
  );
}

export function setValue(field: PDFField, value: string): void {
  if (field instanceof PDFTextField) {
    if (field.isRichFormatted()) {
      field.disableRichFormatting();
      field.acroField.dict.delete(PDFName.of('RV'));
    }
    field.setText(withoutUnwritableMarks(value));
  } else if (field instanceof PDFCheckBox) {
    if (value === ticked) field.check();
    else field.uncheck();
  } else if (field instanceof PDFRadioGroup) {
    if (value) field.select(value);
    else field.clear();
  } else if (isChoice(field)) {
    if (value) selectByName(field, value.split('\n'));
    else field.clear();
  }
}

/** Draws the values of these fields. PDF viewers show the drawing, not the stored value. */
export async function drawFields(
  document: PDFDocument,
  fields: readonly PDFField[],
): Promise<void> {
  const isWritten = (field: PDFField) => field instanceof PDFTextField || isChoice(field);
  const font = fields.some(isWritten) ? await embedTypeface(document) : undefined;
  for (const field of fields) {
    if (field instanceof PDFTextField || field instanceof PDFDropdown)
      field.updateAppearances(font!, textAppearanceProvider(valueIn(field)));
    else if (field instanceof PDFOptionList) {
      const names = selectedNamesIn(field);
      field.select(names);
      field.updateAppearances(font!);
      selectByName(field, names);
    } else if (field instanceof PDFCheckBox || field instanceof PDFRadioGroup) {
      if (field.needsAppearancesUpdate()) field.updateAppearances();
    } else if (field instanceof PDFSignature) {
      for (const widget of field.acroField.getWidgets())
        if (!widget.dict.has(PDFName.of('AP'))) drawSignatureLine(widget);
    }
  }
}
