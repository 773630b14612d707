import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { isNonZero, type LimitedFigure } from '@vandrel/payroll/figures';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';

interface Column {
  /** In pixels for text of the usual size, and where the screen is narrower. Without a width it shares the column before it: no line has both. */
  widths?: readonly [number, number];
  /** Of all others the line shows a dash. */
  isOn(line: PayComponent): boolean;
  /** The entry or, without one, the figure that applies. */
  figureOf(line: PayComponent, check: PayrollCheck): BigDecimal | null | undefined;
  /** Only for those who may enter pay. */
  isPay: boolean;
  /** It can be entered without opening the check. */
  isAtHand(line: PayComponent): boolean;
}

const isAmount = ({ payRateTypeId }: PayComponent) => payRateTypeId === 'AMOUNT';
/** The service works it out of the other lines: once one of them has changed, the former figure says nothing. */
export const isWorkedOut = ({ calcTypeId, grossUpToEarningIndicator, overrideAmount }: PayComponent) =>
  !overrideAmount && (calcTypeId === 'PERCENTAGE' || grossUpToEarningIndicator);
const quantity = { isPay: false, isAtHand: () => true };

/** What can be entered on an earning, in the order of the table. Its head, lines, widths and texts follow from this. */
export const columns = {
  hours: {
    ...quantity,
    widths: [104, 88],
    isOn: (line) => line.isPayRateTypeHours(),
    figureOf: ({ hours }) => hours,
  },
  units: {
    ...quantity,
    isOn: (line) => !line.isPayRateTypeHours() && !isAmount(line),
    figureOf: ({ units }) => units,
  },
  percent: {
    isOn: ({ kind, calcTypeId }) => kind === 'deduction' && calcTypeId === 'PERCENTAGE',
    figureOf: ({ percent }) => percent,
    isPay: true,
    isAtHand: () => false,
  },
  overrideRate: {
    widths: [96, 80],
    isOn: (line) => !isAmount(line),
    figureOf: ({ rateInForce: rate }) => (rate ? rate.round(4) : rate),
    isPay: true,
    isAtHand: () => false,
  },
  overrideAmount: {
    widths: [120, 104],
    isOn: () => true,
    figureOf: (line, check) => {
      if (line.isTotalHidden) return null;
      if (check.isUIDirty() && isWorkedOut(line)) return undefined;
      // Standing pay applies only once there is something else on the check.
      return check.isCounted && isNonZero(line.total) ? line.total : line.overrideAmount;
    },
    isPay: true,
    isAtHand: (line) => isAmount(line) && !line.recurring,
  },
} satisfies Partial<Record<LimitedFigure, Column>>;

export type EntryColumnName = keyof typeof columns;
export const columnOf = (name: EntryColumnName): Column => columns[name];

const names = Object.keys(columns) as EntryColumnName[];
/** The first of each names the column. */
export const columnGroups: EntryColumnName[][] = [];
for (const name of names) {
  if (columnOf(name).widths) columnGroups.push([name]);
  else columnGroups.at(-1)!.push(name);
}

/** What the text does not need grows with nobody. */
const space = 64;
/** Where people have their text enlarged, figures stay whole. */
const tracks = (at: 0 | 1) =>
  columnGroups.map(([name]) => `[${name}] calc(${space}px + ${(columnOf(name!).widths![at] - space) / 16}rem)`).join(' ');
/** For the grid that all rows share. */
export const columnWidths = { '--payroll-figures': tracks(0), '--payroll-figures-narrow': tracks(1) };
