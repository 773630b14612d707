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

/** The font size of fields that don't define one, in points. */
const usualSize = 12;
const padding = 1;
const step = 0.5;
/** The smallest font size that is readable on paper, in points. */
const smallest = 6;

/**
 * Returns the text colour and font size of a field, from a definition such as "0 0 1 rg /Helv 12
 * Tf". Without a size, the text is made as large as possible.
 */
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

/** Returns the lines of the text and their font size. The text gets smaller if it doesn't fit. */
function written(
  field: PDFTextField | PDFDropdown,
  text: string,
  font: PDFFont,
  bounds: Place,
  stated: number | undefined,
) {
  const [alignment, cellCount] =
    field instanceof PDFTextField ? [field.getAlignment(), field.getMaxLength()] : [0];
  const full = font.heightAtSize(1);
  const below = full - font.heightAtSize(1, { descender: false });
  if (field instanceof PDFTextField && field.isCombed()) {
    const { cells, fontSize } = layoutCombedText(text, {
      fontSize: stated,
      font,
      bounds,
      cellCount: cellCount!,
    });
    return { textLines: cells, fontSize };
  }
  const inLines = () => {
    let fontSize = stated ?? usualSize;
    const layout = () => layoutMultilineText(text, { alignment, fontSize, font, bounds });
    let lines = layout();
    const isTooLarge = () =>
      lines.lines.length * lines.lineHeight > bounds.height ||
      lines.bounds.width > bounds.width + step;
    while (isTooLarge() && fontSize > step) {
      fontSize -= step;
      lines = layout();
    }
    return {
      textLines: lines.lines.map((line) => ({ ...line, y: line.y + below * fontSize })),
      fontSize,
    };
  };
  if (field instanceof PDFTextField && field.isMultiline()) return inLines();
  const fontSize = Math.min(
    stated ?? Number.POSITIVE_INFINITY,
    bounds.height / full,
    bounds.width / (font.widthOfTextAtSize(text, 1) || 1),
  );
  // Breaks a long text into lines if it would be too small on one line.
  const broken = fontSize < smallest && inLines();
  if (broken && broken.fontSize > fontSize) return broken;
  const { line } = layoutSinglelineText(text, { alignment, fontSize, font, bounds });
  return {
    textLines: [
      { ...line, y: bounds.y + (bounds.height - full * fontSize) / 2 + below * fontSize },
    ],
    fontSize,
  };
}

/**
 * Returns a function that draws the text into a form field. The text is upright, and it always
 * fits.
 */
export const textAppearanceProvider =
  (text: string) =>
  (
    field: PDFTextField | PDFDropdown,
    widget: PDFWidgetAnnotation,
    font: PDFFont,
  ): PDFOperator[] => {
    const rectangle = widget.getRectangle();
    const look = widget.getAppearanceCharacteristics();
    const borderWidth = widget.getBorderStyle()?.getWidth() ?? 0;
    const rotation = reduceRotation(look?.getRotation());
    const { width, height } = adjustDimsForRotation(rectangle, rotation);
    const edge = borderWidth + padding;
    const bounds = { x: edge, y: edge, width: width - 2 * edge, height: height - 2 * edge };
    const { color, size } = writingOf(field, widget);
    const box = {
      x: borderWidth / 2,
      y: borderWidth / 2,
      width: width - borderWidth,
      height: height - borderWidth,
    };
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
