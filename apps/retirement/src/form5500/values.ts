import { typedFigure } from '@vandrel/framework/money';
import { formatFieldValue, nonDecimalCharsRegex } from '@vandrel/quon/dynamic-forms';
import { controlTypes } from './records';

const digits = (text: string) => text.replace(/\D/g, '');
const grouped = (whole: string) => whole.replace(/\B(?=(\d{3})+$)/g, ',');

/** "$1,200.50" as "1200.50". Fields group thousands in one way, whatever the device does. */
export const figureIn = (text: string): string | undefined => typedFigure(text, 2, false)?.replace(/\.$/, '');

const plainOf: Partial<Record<string, (text: string) => string>> = {
  [controlTypes.currency]: (text) => figureIn(text) ?? text,
  [controlTypes.integer]: (text) => figureIn(text) ?? text,
  [controlTypes.zip]: digits,
  [controlTypes.zipExtension]: digits,
  [controlTypes.phonePart]: digits,
};

/** An answer as it is saved, without what only its field shows. */
export const valueToSave = (type: string, text: string): string => (plainOf[type] ?? String)(text.trim());

const isFigure = (type: string) => type === controlTypes.currency || type === controlTypes.integer;

/** As its field shows an answer that somebody has entered. */
export const fieldValue = (type: string, text: string): string => (isFigure(type) ? formatFieldValue(type, text) : text);
/** The same of a saved one. Where a figure should be, another system may have written words. */
export const fieldValueOfSaved = (type: string, text: string): string => fieldValue(type, text) || text;

/** What is pasted, as spreadsheets write it: "(12.00)" is -12. Nothing for what would become another figure, such as "7,5" or "$12.349". */
export function pastedFigure(type: string, text: string): string | undefined {
  const figure = figureIn(text.trim().replace(/^(\$?)\s*\((.*)\)$/, '-$1$2'));
  const wouldBeCut = type === controlTypes.integer ? /\.\d*[1-9]/ : /\.\d\d\d*[1-9]/;
  return figure !== undefined && wouldBeCut.test(figure) ? undefined : figure;
}

function groupedAmount(typed: string): string {
  const figure = typed.replace(nonDecimalCharsRegex, '');
  if (/^-?\.?$/.test(figure)) return figure;
  const sign = figure.split('-').length % 2 === 0 ? '-' : '';
  const [whole = '', ...others] = figure.replaceAll('-', '').split('.');
  const point = others.length > 0 ? '.' : '';
  return `${sign}$${grouped(whole)}${point}${others.join('').slice(0, 2)}`;
}

/** What follows a point is not taken. The point stays until the field is left: without it, "12.50" would become 1250. */
function groupedWhole(typed: string): string {
  const whole = formatFieldValue(controlTypes.integer, typed);
  return whole && typed.includes('.') ? `${whole}.` : whole;
}

/** What becomes of a figure while it is typed, and of the caret in it: that stays behind the same digit or point. */
export function formatWhileTyping(type: string, typed: string, caret: number): [text: string, caret: number] {
  const text = type === controlTypes.currency ? groupedAmount(typed) : groupedWhole(typed);
  const passed = typed.slice(0, caret).replace(/[^\d.]/g, '').length;
  const start = /^-?\$?/.exec(text)![0].length;
  let at = caret === 0 ? 0 : start;
  for (let count = 0; count < passed && at < text.length; at += 1) if (/[\d.]/.test(text[at]!)) count += 1;
  return [text, at];
}
