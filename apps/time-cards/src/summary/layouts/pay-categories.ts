import { columnFigures, columnTypes } from '@vandrel/time/codes';
import type { PayCategory } from '@vandrel/time/operations';
import type { SummaryRights } from '../statuses';
import type { Key as ColumnKey } from '../texts/en';

/** Every company has this layout. */
export const standardLayoutId = -1;

const { WORK, OTHER_TIME, OVERTIME, SHIFT_DIFFERENTIAL, PAY_ADJUSTMENT, FIGURE, STATUS } =
  columnTypes;
const { REGULAR_HOURS, TOTAL_EARNINGS, PAID_HOURS, UNPAID_HOURS } = columnFigures;

const textPrefix = 'vandrel.app.time.cards.column';
const totals: Partial<Record<PayCategory['TypeID'], ColumnKey>> = {
  [WORK]: `${textPrefix}.workTotal`,
  [OTHER_TIME]: `${textPrefix}.otherTotal`,
  [OVERTIME]: `${textPrefix}.overtimeTotal`,
  [SHIFT_DIFFERENTIAL]: `${textPrefix}.differentialTotal`,
  [PAY_ADJUSTMENT]: `${textPrefix}.adjustmentTotal`,
};
/** These columns have their own names, whether or not the service marks them as totals. */
const figures: Readonly<Record<string, ColumnKey>> = {
  [REGULAR_HOURS]: `${textPrefix}.regularHours`,
  [TOTAL_EARNINGS]: `${textPrefix}.totalEarnings`,
  [PAID_HOURS]: `${textPrefix}.totalPaidHours`,
  [UNPAID_HOURS]: `${textPrefix}.unpaidHours`,
};

export const isStatus = ({ TypeID, EntityID }: PayCategory) =>
  TypeID === STATUS && EntityID.toLowerCase() === 'status';

/** Returns the title of a column, as a text key or a ready text. */
export function titleOf(category: PayCategory): string {
  const { TypeID, EntityID, IsTotal, Name = '' } = category;
  if (isStatus(category)) return `${textPrefix}.status` satisfies ColumnKey;
  if (TypeID === FIGURE) return figures[EntityID] || Name;
  return (IsTotal && totals[TypeID]) || Name;
}

/** Returns an explanation for columns whose title isn't clear enough. */
export function explanationOf(category: PayCategory): ColumnKey | undefined {
  if (category.TypeID === WORK && category.IsTotal) return `${textPrefix}.workTotal.about`;
  return isFigure(category, REGULAR_HOURS) ? `${textPrefix}.regular.about` : undefined;
}

/**
 * Returns a unique key. Some services give a total the id of one of its items, so that id isn't
 * used.
 */
export const keyOf = ({ TypeID, EntityID, IsTotal }: PayCategory) =>
  `${TypeID}-${IsTotal && TypeID < FIGURE ? 'total' : EntityID}`;

/** Compares the keys, because some services send the ids as numbers. */
const isFigure = (category: PayCategory, figure: string) =>
  keyOf(category) === `${FIGURE}-${figure}`;

export const canSeeCategory = (
  category: PayCategory,
  { timeCards, adjustments }: SummaryRights,
) => {
  if (category.TypeID === STATUS) return true;
  return category.TypeID === PAY_ADJUSTMENT || isFigure(category, TOTAL_EARNINGS)
    ? adjustments
    : timeCards;
};

const totalCategory = (TypeID: PayCategory['TypeID'], EntityID: string): PayCategory => ({
  TypeID,
  EntityID,
  Name: '',
  IsTotal: true,
});
export const statusCategory: PayCategory = {
  TypeID: STATUS,
  EntityID: 'Status',
  Name: '',
  IsTotal: false,
};
export const allAdjustmentsCategory = totalCategory(PAY_ADJUSTMENT, '0');
/** The columns of the standard layout, from which a copy starts. */
export const standardCategories: readonly PayCategory[] = [
  allAdjustmentsCategory,
  totalCategory(FIGURE, REGULAR_HOURS),
  totalCategory(FIGURE, UNPAID_HOURS),
  totalCategory(OVERTIME, '0'),
  totalCategory(FIGURE, PAID_HOURS),
  statusCategory,
];
