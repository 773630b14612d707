import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { isNonZero, type LimitedFigure } from '@vandrel/payroll/figures';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';

interface Column {
  /**
   * The widths on wide and narrow screens, in pixels at normal text size. A column without widths
   * shares the place of the previous column. No line has both.
   */
  widths?: { readonly wide: number; readonly narrow: number };
  /** True if the line has this figure. Other lines show a dash. */
  appliesTo(line: PayComponent): boolean;
  /** Returns the entered figure, or else the one that applies. */
  figureOf(line: PayComponent, check: PayrollCheck): BigDecimal | null | undefined;
  /** True if only users who may enter pay can edit it. */
  isPay: boolean;
  /** True if it can be entered while the check is collapsed. */
  canEnterCollapsed(line: PayComponent): boolean;
}

const isAmount = ({ payRateTypeId }: PayComponent) => payRateTypeId === 'AMOUNT';
/**
 * True if the service calculates the figure from other lines. After a change to those, the old
 * figure is no longer valid.
 */
export const isAmountCalculated = ({
  calcTypeId,
  grossUpToEarningIndicator,
  overrideAmount,
}: PayComponent) => !overrideAmount && (calcTypeId === 'PERCENTAGE' || grossUpToEarningIndicator);
const quantity = { isPay: false, canEnterCollapsed: () => true };

/**
 * What can be entered on an earning, in the order of the table. The headings, lines, widths and
 * texts are derived from it.
 */
export const columns = {
  hours: {
    ...quantity,
    widths: { wide: 104, narrow: 88 },
    appliesTo: (line) => line.isPayRateTypeHours(),
    figureOf: ({ hours }) => hours,
  },
  units: {
    ...quantity,
    appliesTo: (line) => !line.isPayRateTypeHours() && !isAmount(line),
    figureOf: ({ units }) => units,
  },
  percent: {
    appliesTo: ({ kind, calcTypeId }) => kind === 'deduction' && calcTypeId === 'PERCENTAGE',
    figureOf: ({ percent }) => percent,
    isPay: true,
    canEnterCollapsed: () => false,
  },
  overrideRate: {
    widths: { wide: 96, narrow: 80 },
    appliesTo: (line) => !isAmount(line),
    figureOf: ({ rateInForce: rate }) => (rate ? rate.round(4) : rate),
    isPay: true,
    canEnterCollapsed: () => false,
  },
  overrideAmount: {
    widths: { wide: 120, narrow: 104 },
    appliesTo: () => true,
    figureOf: (line, check) => {
      if (line.isTotalHidden) return null;
      if (check.isUIDirty() && isAmountCalculated(line)) return undefined;
      // Recurring pay applies only if the check has another entry.
      return check.isCounted && isNonZero(line.total) ? line.total : line.overrideAmount;
    },
    isPay: true,
    canEnterCollapsed: (line) => isAmount(line) && !line.recurring,
  },
} satisfies Partial<Record<LimitedFigure, Column>>;

export type EntryColumnName = keyof typeof columns;
export const columnOf = (name: EntryColumnName): Column => columns[name];

const names = Object.keys(columns) as EntryColumnName[];
/** The columns of the table. The first name in each group names the column. */
export const columnGroups: EntryColumnName[][] = [];
for (const name of names) {
  if (columnOf(name).widths) columnGroups.push([name]);
  else columnGroups.at(-1)!.push(name);
}

/** The part of a column's width, in pixels, that doesn't grow with the text size. */
const fixedWidth = 64;
const pixelsPerRem = 16;
/**
 * Returns the CSS grid columns. They grow with the text size, so that figures are never cut off.
 */
function gridColumns(screen: 'wide' | 'narrow'): string {
  const columns = columnGroups.map(([name]) => {
    const growing = columnOf(name!).widths![screen] - fixedWidth;
    return `[${name}] calc(${fixedWidth}px + ${growing / pixelsPerRem}rem)`;
  });
  return columns.join(' ');
}
/** The widths as CSS variables, for the grid that all rows share. */
export const columnWidths = {
  '--payroll-figures': gridColumns('wide'),
  '--payroll-figures-narrow': gridColumns('narrow'),
};
