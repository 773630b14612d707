import {
  adjustDimsForRotation,
  componentsToColor,
  drawTextField,
  layoutCombedText,
  layoutMultilineText,
  layoutSinglelineText,
  type PDFDropdown,
  type PDFFont,
  type PDFOperator,
  PDFTextField,
  type PDFWidgetAnnotation,
  reduceRotation,
  rgb,
  rotateInPlace,
} from '@cantoo/pdf-lib';

/** In points, where a field leaves it open. */
const usualSize = 12;
const padding = 1;
const step = 0.5;
/** In points. On paper, what is smaller is hard to read. */
const smallest = 6;

/** How a field writes: "0 0 1 rg /Helv 12 Tf". Without a size, as large as fits. */
function writingOf(field: PDFTextField | PDFDropdown, widget: PDFWidgetAnnotation) {
  const stated = widget.getDefaultAppearance() ?? field.acroField.getDefaultAppearance() ?? '';
  const [, components = '0'] = /((?:[\d.]+\s+)+)(?:g|rg|k)\b/.exec(stated) ?? [];
  return {
    color: componentsToColor(components.trim().split(/\s+/).map(Number)) ?? rgb(0, 0, 0),
    size: Number(/([\d.]+)\s+Tf/.exec(stated)?.[1]) || undefined,
  };
}

interface Place {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** In its size, or smaller where it would be cut off. */
function written(field: PDFTextField | PDFDropdown, text: string, font: PDFFont, bounds: Place, stated: number | undefined) {
  const [alignment, cellCount] = field instanceof PDFTextField ? [field.getAlignment(), field.getMaxLength()] : [0];
  const full = font.heightAtSize(1);
  const below = full - font.heightAtSize(1, { descender: false });
  if (field instanceof PDFTextField && field.isCombed()) {
    const { cells, fontSize } = layoutCombedText(text, { fontSize: stated, font, bounds, cellCount: cellCount! });
    return { textLines: cells, fontSize };
  }
  const inLines = () => {
    let fontSize = stated ?? usualSize;
    const layout = () => layoutMultilineText(text, { alignment, fontSize, font, bounds });
    let lines = layout();
    const isTooLarge = () => lines.lines.length * lines.lineHeight > bounds.height || lines.bounds.width > bounds.width + step;
    while (isTooLarge() && fontSize > step) {
      fontSize -= step;
      lines = layout();
    }
    return { textLines: lines.lines.map((line) => ({ ...line, y: line.y + below * fontSize })), fontSize };
  };
  if (field instanceof PDFTextField && field.isMultiline()) return inLines();
  const fontSize = Math.min(
    stated ?? Number.POSITIVE_INFINITY,
    bounds.height / full,
    bounds.width / (font.widthOfTextAtSize(text, 1) || 1),
  );
  // A long answer in a place for a short one.
  const broken = fontSize < smallest && inLines();
  if (broken && broken.fontSize > fontSize) return broken;
  const { line } = layoutSinglelineText(text, { alignment, fontSize, font, bounds });
  return { textLines: [{ ...line, y: bounds.y + (bounds.height - full * fontSize) / 2 + below * fontSize }], fontSize };
}

/** How a text stands in its place: upright and whole, however long it is. */
export const textAppearanceProvider =
  (text: string) =>
  (field: PDFTextField | PDFDropdown, widget: PDFWidgetAnnotation, font: PDFFont): PDFOperator[] => {
    const rectangle = widget.getRectangle();
    const look = widget.getAppearanceCharacteristics();
    const borderWidth = widget.getBorderStyle()?.getWidth() ?? 0;
    const rotation = reduceRotation(look?.getRotation());
    const { width, height } = adjustDimsForRotation(rectangle, rotation);
    const edge = borderWidth + padding;
    const bounds = { x: edge, y: edge, width: width - 2 * edge, height: height - 2 * edge };
    const { color, size } = writingOf(field, widget);
    const box = { x: borderWidth / 2, y: borderWidth / 2, width: width - borderWidth, height: height - borderWidth };
    return [
      ...rotateInPlace({ ...rectangle, rotation }),
      ...drawTextField({
        ...box,
        ...written(field, text, font, bounds, size),
        borderWidth,
        borderColor: componentsToColor(look?.getBorderColor()),
        color: componentsToColor(look?.getBackgroundColor()),
        textColor: color,
        font: font.name,
        padding,
      }),
    ];
  };
