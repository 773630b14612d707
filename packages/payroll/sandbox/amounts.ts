import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { NumberOrText } from '../src/records/records';

type Given = NumberOrText | BigDecimal | null | undefined;

export const zero = BigDecimal.ZERO;
export const decimalOf = (figure: NumberOrText | BigDecimal) =>
  figure instanceof BigDecimal ? figure : new BigDecimal(figure);
export const orZero = (figure: Given) =>
  figure === null || figure === undefined ? zero : decimalOf(figure);
export const sumOf = (figures: readonly Given[]) =>
  figures.reduce((total: BigDecimal, figure) => total.plus(orZero(figure)), zero);
export const percentOf = (amount: BigDecimal, percent: NumberOrText) =>
  amount.times(decimalOf(percent)).times(decimalOf('0.01')).round(2);
export const smaller = (one: BigDecimal, other: BigDecimal) =>
  one.isLessThan(other) ? one : other;
export const isZero = (amount: BigDecimal) => amount.equals(zero);
export const atLeastZero = (amount: BigDecimal) => (amount.isLessThan(zero) ? zero : amount);
/** Returns the figure in the format in which it is sent. */
export const figureToSend = (figure: BigDecimal): NumberOrText => figure.toJSON();

/** Divides an amount into equal parts, such as a yearly amount into pay periods. */
export const equalPartOf = (amount: BigDecimal, parts: number, places = 2) =>
  amount.dividedBy(decimalOf(parts)).round(places);
