import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { Figure } from '../src/records/records';

type Given = Figure | BigDecimal | null | undefined;

export const zero = BigDecimal.ZERO;
export const exact = (figure: Figure | BigDecimal) => (figure instanceof BigDecimal ? figure : new BigDecimal(figure));
export const orZero = (figure: Given) => (figure === null || figure === undefined ? zero : exact(figure));
export const sumOf = (figures: readonly Given[]) => figures.reduce((total: BigDecimal, figure) => total.plus(orZero(figure)), zero);
export const percentOf = (amount: BigDecimal, percent: Figure) => amount.times(exact(percent)).times(exact('0.01')).round(2);
export const smaller = (one: BigDecimal, other: BigDecimal) => (one.isLessThan(other) ? one : other);
export const isZero = (amount: BigDecimal) => amount.equals(zero);
export const atLeastZero = (amount: BigDecimal) => (amount.isLessThan(zero) ? zero : amount);
/** In the form in which it travels. */
export const figureToSend = (figure: BigDecimal): Figure => figure.toJSON();

/** One of so many equal parts, such as a year's amount on one of its pay periods. */
export const equalPartOf = (amount: BigDecimal, parts: number, places = 2) => amount.dividedBy(exact(parts)).round(places);
