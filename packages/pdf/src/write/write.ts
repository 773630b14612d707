import {
  PDFBool,
  PDFCheckBox,
  type PDFDocument,
  type PDFField,
  PDFHexString,
  PDFName,
  PDFRadioGroup,
  PDFSignature,
  PDFString,
  PDFTextField,
} from '@cantoo/pdf-lib';
import { union } from 'es-toolkit';
import { type FieldData, type FieldKind, fieldKinds } from '../fields/fields';
import { UnreadableFileError } from '../pages/faults';
import {
  type Bytes,
  deleteUnusedObjects,
  type FieldPlace,
  fieldPlacesIn,
  fieldsOf,
  openPdf,
  savePdf,
} from './file';
import { type PageBox, pageSizeOf, rotationOf, toFileRectangle, toShownRectangle } from './places';
import { drawFields, isChoice, setValue, valueIn } from './values';
import {
  addField,
  addStandardTypeface,
  drawImage,
  fieldDataOf,
  removeFieldPlace,
  setData,
  standardTypefaceName,
} from './widgets';

export type { PageBox } from './places';
export { missingLetters } from './typeface';

/** A place of a field. Fields from other programs can have several places. */
export interface PlacedField {
  /** Identifies the place only within the file that it was read from. */
  readonly id: string;
  box: PageBox;
  /** Empty for fields from other programs. */
  data: FieldData;
}

export interface FormField {
  readonly name: string;
  /** The label of a field from another program. */
  label?: string;
  /**
   * "choice" has one or several of its `options` as value. "other" is a button, which can't be
   * changed.
   */
  kind: FieldKind | 'choice' | 'other';
  /** "true" or empty for a check box. Several selected options are separated by line breaks. */
  value: string;
  options: readonly string[];
  isMultiple: boolean;
  /** True if the field takes several lines. */
  isMultiline: boolean;
  /** The highest number of characters. */
  maxLength?: number;
  isReadOnly: boolean;
  isRequired: boolean;
  places: PlacedField[];
}

export interface PdfForm {
  pages: { width: number; height: number }[];
  fields: FormField[];
  /** True if changing or signing the file needs a password. */
  isProtected: boolean;
}

export interface FormChanges {
  /** New fields. Their ids are ignored. If a name is already used, it gets a number. */
  add?: readonly PlacedField[];
  edit?: readonly PlacedField[];
  remove?: readonly string[];
}

/**
 * Reads and changes PDF forms. Everything that isn't mentioned in a call stays as it is, including
 * fields from other programs.
 */
export const formEngine = {
  async read(file: Uint8Array): Promise<PdfForm> {
    const { document, isProtected } = await openPdf(file);
    const pages = document.getPages();
    if (pages.length === 0) throw new UnreadableFileError('damaged');
    const fields = new Map<PDFField['ref'], FormField>();
    for (const { id, field, widget, page } of fieldPlacesIn(document)) {
      const data = fieldDataOf(widget);
      const formField = fields.get(field.ref) ?? recordOf(field, data);
      const rectangle = toShownRectangle(page, widget.getRectangle());
      formField.places.push({ id, data, box: { ...rectangle, page: pages.indexOf(page) + 1 } });
      fields.set(field.ref, formField);
    }
    return { pages: pages.map(pageSizeOf), fields: [...fields.values()], isProtected };
  },

  async change(
    file: Uint8Array,
    { add = [], edit = [], remove = [] }: FormChanges,
  ): Promise<Bytes> {
    const { document } = await openPdf(file);
    const places = new Map(fieldPlacesIn(document).map((place) => [place.id, place]));
    const fieldsToDraw: PDFField[] = [];
    for (const { id, box, data } of edit) {
      const place = places.get(id)!;
      applyData(place, box, data);
      const mustBeDrawn = move(document, place, box);
      if (mustBeDrawn) fieldsToDraw.push(place.field);
    }
    for (const id of remove) removeFieldPlace(places.get(id)!);
    if (add.length > 0) addStandardTypeface(document);
    const names = fieldsOf(document).map((field) => field.getName());
    for (const { box, data } of add) {
      const elementId = freeName(names, data.elementId);
      names.push(elementId);
      const widget = addField(document.getPage(box.page - 1), elementId, data.type, box);
      const field = document.getForm().getField(elementId);
      applyData({ field, widget }, box, { ...data, elementId });
    }
    await drawFields(document, fieldsToDraw);
    return savePdf(document);
  },

  /**
   * Fills in fields by their names. With `isFinal`, other programs can't change the fields any
   * more, but the portal can.
   */
  async fill(
    file: Uint8Array,
    values: Readonly<Record<string, string>>,
    { isFinal = false } = {},
  ): Promise<Bytes> {
    const { document } = await openPdf(file);
    const fields = fieldsOf(document);
    const changedFields = fields.filter((field) => {
      const currentValue = valueIn(field);
      const newValue = values[field.getName()] ?? currentValue;
      return newValue !== currentValue;
    });
    for (const field of changedFields) setValue(field, values[field.getName()]!);
    await drawFields(document, union(changedFields, fields.filter(isUndrawn)));
    if (isFinal) {
      const lockable = fields.filter((field) => !(field instanceof PDFSignature));
      for (const field of lockable) lock(field);
    }
    return savePdf(document);
  },

  /** Removes all values that users have entered. No trace of them stays in the file. */
  async clear(file: Uint8Array): Promise<Bytes> {
    const { document } = await openPdf(file);
    const isEditable = (field: PDFField) =>
      !field.isReadOnly() || field.acroField.dict.has(lockEntry);
    const fields = fieldsOf(document).filter(
      (field) => isEditable(field) && !(field instanceof PDFSignature),
    );
    for (const field of fields) {
      setValue(field, '');
      // Removes the default value too, because another program could restore it by a reset.
      field.acroField.dict.delete(PDFName.of('DV'));
    }
    await drawFields(document, fields);
    deleteUnusedObjects(document);
    return savePdf(document);
  },

  /** Draws a PNG picture into a field, such as a signature, and makes the field read-only. */
  async stamp(file: Uint8Array, name: string, png: Uint8Array | string): Promise<Bytes> {
    const { document } = await openPdf(file);
    const image = await document.embedPng(png);
    const placesToStamp = fieldPlacesIn(document).filter(({ field }) => field.getName() === name);
    for (const { field, widget, page } of placesToStamp) {
      drawImage(page, image, widget);
      field.enableReadOnly();
      field.disableRequired();
    }
    return savePdf(document);
  },
};

/**
 * Returns whether a field has a value but no drawing. Some programs leave the drawing to the PDF
 * viewer, and not all viewers do it.
 */
const isUndrawn = (field: PDFField) =>
  (field instanceof PDFTextField || isChoice(field)) &&
  valueIn(field) !== '' &&
  field.acroField.getWidgets().some(({ dict }) => !dict.has(PDFName.of('AP')));

/** Never change this name: stored files contain it. */
const lockEntry = PDFName.of('PortalLocked');
function lock(field: PDFField): void {
  if (field.isReadOnly()) return;
  field.enableReadOnly();
  field.acroField.dict.set(lockEntry, PDFBool.True);
}

function recordOf(field: PDFField, data: FieldData): FormField {
  const isText = field instanceof PDFTextField;
  const hasOptions = isChoice(field) || field instanceof PDFRadioGroup;
  return {
    name: field.getName(),
    label: data.type ? undefined : labelOf(field),
    kind: hasOptions ? 'choice' : kindOf(field, data),
    value: valueIn(field),
    options: hasOptions ? field.getOptions() : [],
    isMultiple: isChoice(field) && field.isMultiselect(),
    isMultiline: isText && field.isMultiline(),
    maxLength: isText ? field.getMaxLength() : undefined,
    isReadOnly: field.isReadOnly() && !field.acroField.dict.has(lockEntry),
    isRequired: field.isRequired(),
    places: [],
  };
}

/** Decodes accents in field names. Some programs write them as bytes, such as "Tel#C3#A9fono". */
const readable = (name: string) =>
  name.replace(/#[C-F][\dA-F](#[89AB][\dA-F])+/g, (bytes) => {
    try {
      return decodeURIComponent(bytes.replaceAll('#', '%'));
    } catch {
      return bytes;
    }
  });
function labelOf(field: PDFField): string | undefined {
  const label = field.acroField.dict.lookup(PDFName.of('TU'));
  const isText = label instanceof PDFHexString || label instanceof PDFString;
  const text = isText ? label.decodeText().trim() : '';
  return text || readable(field.getName());
}

function kindOf(field: PDFField, { type }: FieldData): FormField['kind'] {
  if (field instanceof PDFTextField) return type === fieldKinds.custom ? type : fieldKinds.text;
  if (field instanceof PDFCheckBox) return fieldKinds.button;
  return field instanceof PDFSignature ? fieldKinds.signature : 'other';
}

/**
 * Returns a name that isn't used yet. Dots are replaced, because a file can't contain both "a" and
 * "a.b".
 */
function freeName(usedNames: readonly string[], wantedName = 'field'): string {
  const isUsed = (name: string) =>
    usedNames.some((used) => used === name || used.startsWith(`${name}.`));
  const baseName = wantedName.replaceAll('.', '-');
  let name = baseName;
  for (let number = 2; isUsed(name); number += 1) name = `${baseName}-${number}`;
  return name;
}

/** Moves a field. Returns whether its value must be drawn again. */
function move(document: PDFDocument, { widget, page }: FieldPlace, box: PageBox): boolean {
  const formerRectangle = widget.getRectangle();
  const targetPage = document.getPage(box.page - 1);
  if (targetPage !== page) {
    const ref = document.context.getObjectRef(widget.dict)!;
    page.node.removeAnnot(ref);
    targetPage.node.addAnnot(ref);
    widget.setP(targetPage.ref);
  }
  const rectangle = toFileRectangle(targetPage, box);
  widget.setRectangle(rectangle);
  const rotationChange = rotationOf(targetPage) - rotationOf(page);
  if (rotationChange !== 0) {
    const appearance = widget.getOrCreateAppearanceCharacteristics();
    appearance.setRotation(((appearance.getRotation() ?? 0) + rotationChange + 360) % 360);
    widget.dict.delete(PDFName.of('AP'));
    return true;
  }
  const sizeChange =
    Math.abs(formerRectangle.width - rectangle.width) +
    Math.abs(formerRectangle.height - rectangle.height);
  return sizeChange > 0.01;
}

/**
 * The height of a line, relative to the font size. A field that is high enough for two lines
 * becomes a multi-line field.
 */
const lineHeight = 1.4;
const isTall = ({ height }: PageBox, size: number) => height > 2 * lineHeight * size;

/**
 * Applies the portal's data to the field. Fields from other programs have no such data and aren't
 * changed.
 */
function applyData(
  { field, widget }: Pick<FieldPlace, 'field' | 'widget'>,
  box: PageBox,
  data: FieldData,
): void {
  if (!data.type) return;
  setData(widget, data);
  if (data.isRequired === 'true') field.enableRequired();
  else field.disableRequired();
  const { dict } = field.acroField;
  const help = data.showHelpText === 'true' ? data.helpText : undefined;
  if (help) dict.set(PDFName.of('TU'), PDFHexString.fromText(help));
  else if (data.showHelpText) dict.delete(PDFName.of('TU'));
  if (!(field instanceof PDFTextField) || !data.textSize) return;
  const hexParts = /^#(..)(..)(..)$/.exec(data.hexColor ?? '')?.slice(1) ?? ['00', '00', '00'];
  const colour = hexParts.map((part) => Number((Number.parseInt(part, 16) / 255).toFixed(3)));
  const textSize = Number(data.textSize) || 0;
  widget.setDefaultAppearance(`${colour.join(' ')} rg /${standardTypefaceName} ${textSize} Tf`);
  if (isTall(box, Number(data.textSize))) field.enableMultiline();
  else field.disableMultiline();
}
