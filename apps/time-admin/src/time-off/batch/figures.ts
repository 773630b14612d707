import { typedFigure } from '@vandrel/framework/money';
import { importedHours } from '@vandrel/time/many-people';

const written = /^-?\d+(\.\d{1,2})?$/;
/** Of one adjustment, either way. */
const mostHours = 999.99;

/** What speaks against the hours of an adjustment. To set a balance to nothing is one, to change it by nothing is none. */
export function adjustFault(typed: string, isAnchor: boolean): 'missing' | 'balance' | 'format' | 'range' | undefined {
  if (typed.trim() === '') return isAnchor ? 'balance' : 'missing';
  const figure = typedFigure(typed);
  if (figure === undefined || !written.test(figure)) return 'format';
  if (Math.abs(Number(figure)) > mostHours) return 'range';
  return Number(figure) === 0 && !isAnchor ? 'missing' : undefined;
}

/** Hours that somebody is given: none for an empty field, nothing for what can’t be taken. */
export function accruedHours(typed = ''): number | undefined {
  if (typed.trim() === '') return 0;
  const figure = typedFigure(typed);
  if (figure === undefined || /\.\d{3}/.test(figure)) return undefined;
  const hours = Number(figure);
  return hours >= importedHours.least && hours <= importedHours.most ? hours : undefined;
}
