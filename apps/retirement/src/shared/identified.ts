import type { AccountFund } from './account-records';

/**
 * Adds an id to rows that have none. It is made from other values of the row. Existing ids are
 * turned into texts.
 */
export const rowIdAdder =
  <Id extends string, Row extends { [Name in Id]: string }>(
    id: Id,
    valuesOf: (row: Row, index: number) => readonly unknown[],
  ) =>
  (row: Row, index: number): Row => ({
    ...row,
    [id]: `${row[id] ?? valuesOf(row, index).join(' ')}`,
  });

export const withFundIds = <
  Fund extends Pick<AccountFund, 'fundId' | 'publicTickerSymbol' | 'description'>,
>(
  funds: readonly Fund[],
): Fund[] =>
  funds.map(
    rowIdAdder<'fundId', Fund>('fundId', ({ publicTickerSymbol, description }) => [
      publicTickerSymbol ?? description,
    ]),
  );
