/** Replaces the colors of older records with today's ones. */
const newColors: Readonly<Record<string, string>> = {
  FFFFFF: 'FFFFFF',
  '0369B1': '1A72CB',
  B3375D: 'A42355',
  '795D92': '733BA3',
  F52F57: 'DA3224',
  '30B5EA': '1A72CB',
  BC6372: '967D03',
  '9C73D4': '733BA3',
  F06449: 'DD7631',
  '29BDBC': '168A8D',
  EE9B94: 'A42355',
  '6EADA1': '3E9136',
  F79D5C: 'DD7631',
  A0DFB2: '3E9136',
  FF93AC: 'DA3224',
  E4BE2D: '967D03',
  D8D8D8: 'D8D8D8',
  E2D4E4: '733BA3',
};

/**
 * Converts a stored color, such as "_1A72CB". Older records have "newColor_0369B1" or "#0369B1".
 */
export function shiftColor(code = ''): string | undefined {
  const [, kind, digits = ''] = /^(_|#|newColor_)([0-9a-fA-F]{6})$/.exec(code) ?? [];
  const color = kind === '_' ? digits : newColors[digits];
  return color && `#${color}`;
}
