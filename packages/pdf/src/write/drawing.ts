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
const defaultFontSize = 12;
const padding = 1;
/** The font size is reduced in steps of this size, in points. */
const fontSizeStep = 0.5;
/** The smallest font size that is readable on paper, in points. */
const readableFontSize = 6;

/**
 * Returns the text colour and font size of a field, from a definition such as "0 0 1 rg /Helv 12
 * Tf". Without a size, the text is made as large as possible.
 */
function textStyleOf(field: PDFTextField | PDFDropdown, widget: PDFWidgetAnnotation) {
  const definition = widget.getDefaultAppearance() ?? field.acroField.getDefaultAppearance() ?? '';
  const [, components = '0'] = /((?:[\d.]+\s+)+)(?:g|rg|k)\b/.exec(definition) ?? [];
  const [, fontSize] = /([\d.]+)\s+Tf/.exec(definition) ?? [];
  return {
    color: componentsToColor(components.trim().split(/\s+/).map(Number)) ?? rgb(0, 0, 0),
    fontSize: Number(fontSize) || undefined,
  };
}

interface Place {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Returns the lines of the text and their font size. The text gets smaller if it doesn't fit. */
function layoutText(
  field: PDFTextField | PDFDropdown,
  text: string,
  font: PDFFont,
  bounds: Place,
  definedFontSize: number | undefined,
) {
  const textField = field instanceof PDFTextField ? field : undefined;
  if (textField?.isCombed()) {
    const { cells, fontSize } = layoutCombedText(text, {
      fontSize: definedFontSize,
      font,
      bounds,
      cellCount: textField.getMaxLength()!,
    });
    return { textLines: cells, fontSize };
  }

  const alignment = textField?.getAlignment() ?? 0;
  // These heights are relative to the font size.
  const lineHeight = font.heightAtSize(1);
  const heightBelowLine = lineHeight - font.heightAtSize(1, { descender: false });
  const inSeveralLines = () => {
    let fontSize = definedFontSize ?? defaultFontSize;
    const layout = () => layoutMultilineText(text, { alignment, fontSize, font, bounds });
    let result = layout();
    const isTooLarge = () =>
      result.lines.length * result.lineHeight > bounds.height ||
      result.bounds.width > bounds.width + fontSizeStep;
    while (isTooLarge() && fontSize > fontSizeStep) {
      fontSize -= fontSizeStep;
      result = layout();
    }
    const textLines = result.lines.map((line) => ({
      ...line,
      y: line.y + heightBelowLine * fontSize,
    }));
    return { textLines, fontSize };
  };
  if (textField?.isMultiline()) return inSeveralLines();

  const fontSize = Math.min(
    definedFontSize ?? Number.POSITIVE_INFINITY,
    bounds.height / lineHeight,
    bounds.width / (font.widthOfTextAtSize(text, 1) || 1),
  );
  if (fontSize < readableFontSize) {
    const severalLines = inSeveralLines();
    if (severalLines.fontSize > fontSize) return severalLines;
  }
  const { line } = layoutSinglelineText(text, { alignment, fontSize, font, bounds });
  const spaceBelow = (bounds.height - lineHeight * fontSize) / 2;
  const y = bounds.y + spaceBelow + heightBelowLine * fontSize;
  return { textLines: [{ ...line, y }], fontSize };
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
    const appearance = widget.getAppearanceCharacteristics();
    const borderWidth = widget.getBorderStyle()?.getWidth() ?? 0;
    const rotation = reduceRotation(appearance?.getRotation());
    const { width, height } = adjustDimsForRotation(rectangle, rotation);
    const edge = borderWidth + padding;
    const bounds = { x: edge, y: edge, width: width - 2 * edge, height: height - 2 * edge };
    const { color, fontSize } = textStyleOf(field, widget);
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
        ...layoutText(field, text, font, bounds, fontSize),
        borderWidth,
        borderColor: componentsToColor(appearance?.getBorderColor()),
        color: componentsToColor(appearance?.getBackgroundColor()),
        textColor: color,
        font: font.name,
        padding,
      }),
    ];
  };
