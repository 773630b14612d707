import {
  degrees,
  lineTo,
  moveTo,
  PDFAcroSignature,
  PDFCheckBox,
  PDFDict,
  type PDFDocument,
  PDFHexString,
  type PDFImage,
  PDFName,
  type PDFPage,
  PDFRadioGroup,
  type PDFRef,
  type PDFWidgetAnnotation,
  rgb,
  rotateInPlace,
  setLineWidth,
  setStrokingColor,
  stroke,
} from '@cantoo/pdf-lib';
import { type FieldData, fieldDataKeys, fieldEntryName, fieldKinds } from '../fields/fields';
import type { FieldPlace } from './file';
import { type Rectangle, rotationOf, toFileRectangle } from './places';

/** Returns the portal's data about a field. It is empty for fields from other programs. */
export function fieldDataOf({ dict }: PDFWidgetAnnotation): FieldData {
  const entry = dict.lookup(PDFName.of(fieldEntryName)) as PDFDict | undefined;
  const texts = fieldDataKeys.map((key) => {
    const text = entry?.get(PDFName.of(key)) as PDFHexString | undefined;
    return [key, text?.decodeText()];
  });
  return Object.fromEntries(texts.filter(([, text]) => text !== undefined));
}

export function setData({ dict }: PDFWidgetAnnotation, data: FieldData): void {
  const texts = fieldDataKeys.flatMap((key) =>
    data[key] === undefined ? [] : [[key, PDFHexString.fromText(data[key])]],
  );
  dict.set(PDFName.of(fieldEntryName), dict.context.obj(Object.fromEntries(texts)));
}

/** The bit that includes a widget when the page is printed. */
const printedFlag = 4;

/** Adds a widget to a page and rotates it so that it appears upright. */
function addWidget(page: PDFPage, parent: PDFRef, box: Rectangle): PDFRef {
  const { x, y, width, height } = toFileRectangle(page, box);
  const { context } = page.doc;
  const widget = context.obj({
    Type: 'Annot',
    Subtype: 'Widget',
    Rect: [x, y, x + width, y + height],
    F: printedFlag,
    P: page.ref,
    Parent: parent,
    MK: { R: rotationOf(page) },
  });
  const ref = context.register(widget);
  page.node.addAnnot(ref);
  return ref;
}

/** Adds a field with this name. No other field may have the same name. */
export function addField(
  page: PDFPage,
  name: string,
  kind: string | undefined,
  box: Rectangle,
): PDFWidgetAnnotation {
  const form = page.doc.getForm();
  if (kind === fieldKinds.signature) return addSignature(page, name, box);
  const field = kind === fieldKinds.button ? form.createCheckBox(name) : form.createTextField(name);
  field.acroField.addWidget(addWidget(page, field.acroField.ref, box));
  const widget = field.acroField.getWidgets()[0]!;
  // Only check boxes need a drawing now. A text field stays transparent until it has a value.
  if (field instanceof PDFCheckBox) {
    widget.getOrCreateAppearanceCharacteristics().setBorderColor([0]);
    widget.getOrCreateBorderStyle().setWidth(1);
    widget.setAppearanceState(PDFName.of('Off'));
    field.updateAppearances();
  }
  return widget;
}

/** Adds a signature field by hand, because the library can only read them. */
function addSignature(page: PDFPage, name: string, box: Rectangle): PDFWidgetAnnotation {
  const { context } = page.doc;
  const field = context.obj({ FT: 'Sig', T: PDFHexString.fromText(name), Kids: [] });
  const ref = context.register(field);
  page.doc.getForm().acroForm.addField(ref);
  const signature = PDFAcroSignature.fromDict(field, ref);
  signature.addWidget(addWidget(page, ref, box));
  const widget = signature.getWidgets()[0]!;
  drawSignatureLine(widget);
  return widget;
}

export function drawSignatureLine(widget: PDFWidgetAnnotation): void {
  const { context } = widget.dict;
  const { width, height } = widget.getRectangle();
  const rotation = (widget.getAppearanceCharacteristics()?.getRotation() ?? 0) as
    | 0
    | 90
    | 180
    | 270;
  const length = rotation % 180 === 0 ? width : height;
  const line = [
    setStrokingColor(rgb(0.5, 0.5, 0.5)),
    setLineWidth(0.75),
    moveTo(0, 1),
    lineTo(length, 1),
    stroke(),
  ];
  const look = context.formXObject([...rotateInPlace({ width, height, rotation }), ...line], {
    BBox: context.obj([0, 0, width, height]),
  });
  widget.setNormalAppearance(context.register(look));
}

/**
 * A font that every PDF viewer has. It is used when someone fills in the downloaded form with
 * another program.
 */
export const standardTypefaceName = 'Helv';
export function addStandardTypeface(document: PDFDocument): void {
  const { dict } = document.getForm().acroForm;
  const entryOf = (parent: PDFDict, name: string) => {
    const key = PDFName.of(name);
    if (!parent.has(key)) parent.set(key, document.context.obj({}));
    return parent.lookup(key, PDFDict);
  };
  const typefaces = entryOf(entryOf(dict, 'DR'), 'Font');
  const helvetica = {
    Type: 'Font',
    Subtype: 'Type1',
    BaseFont: 'Helvetica',
    Encoding: 'WinAnsiEncoding',
  };
  if (!typefaces.has(PDFName.of(standardTypefaceName)))
    typefaces.set(PDFName.of(standardTypefaceName), document.context.obj(helvetica));
}

export function removeFieldPlace({ field, widget, page }: FieldPlace): void {
  const { doc, acroField } = field;
  const widgets = acroField.getWidgets();
  // The options of a radio group are removed together.
  if (widgets.length === 1 || field instanceof PDFRadioGroup) {
    doc.getForm().removeField(field);
    return;
  }
  page.node.removeAnnot(doc.context.getObjectRef(widget.dict)!);
  acroField.removeWidget(widgets.findIndex(({ dict }) => dict === widget.dict));
}

/**
 * Draws a picture in the middle of a field, upright and as large as possible. It covers the
 * signature line.
 */
export function drawImage(page: PDFPage, image: PDFImage, widget: PDFWidgetAnnotation): void {
  const box = widget.getRectangle();
  const rotation = rotationOf(page);
  const isAcross = rotation % 180 !== 0;
  const { width, height } = image.scaleToFit(
    isAcross ? box.height : box.width,
    isAcross ? box.width : box.height,
  );
  const sine = Math.sin((rotation * Math.PI) / 180);
  const cosine = Math.cos((rotation * Math.PI) / 180);
  page.drawImage(image, {
    x: box.x + (box.width - cosine * width + sine * height) / 2,
    y: box.y + (box.height - sine * width - cosine * height) / 2,
    width,
    height,
    rotate: degrees(rotation),
  });
  // Removes the field's own drawing, because it might cover the picture. Only signature fields of
  // the portal keep theirs.
  if (fieldDataOf(widget).type !== fieldKinds.signature) widget.dict.delete(PDFName.of('AP'));
}
