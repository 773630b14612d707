import { BigDecimal } from '@vandrel/framework/big-decimal';
import { Tracker } from '@vandrel/framework/tracking';
import { figureIn } from './values';

const operators: Record<string, (sum: BigDecimal, figure: BigDecimal) => BigDecimal> = {
  '+': (sum, figure) => sum.plus(figure),
  '-': (sum, figure) => sum.minus(figure),
  '*': (sum, figure) => sum.times(figure),
};

/**
 * Calculates an expression such as "calc:A + B - C". It is evaluated from left to right, without
 * operator precedence.
 */
export function evaluateCalcExpression(
  expression: string,
  answerOf: (key: string) => string,
): string {
  let sum = BigDecimal.ZERO;
  let operator = '+';
  const keysAndOperators = expression.slice('calc:'.length).match(/\w+|[^\w\s]/g) ?? [];
  for (const token of keysAndOperators) {
    const isKey = /\w/.test(token);
    if (isKey) {
      const figure = figureIn(answerOf(token));
      if (figure !== undefined) sum = operators[operator]!(sum, new BigDecimal(figure));
    } else if (token in operators) operator = token;
    else Tracker.errors.log(`Unsupported operator in calc expression: "${token}"`);
  }
  return sum.toString();
}
