import { columnFigures, columnTypes } from '@vandrel/time/codes';
import type { PayCategory } from '@vandrel/time/operations';
import type { SummaryRights } from '../statuses';
import type { Key as ColumnKey } from '../texts/en';

/** The one that every company has. */
export const standardLayoutId = -1;

const { WORK, OTHER_TIME, OVERTIME, SHIFT_DIFFERENTIAL, PAY_ADJUSTMENT, FIGURE, STATUS } = columnTypes;
const { REGULAR_HOURS, TOTAL_EARNINGS, PAID_HOURS, UNPAID_HOURS } = columnFigures;

const own = 'vandrel.app.time.cards.column';
const totals: Partial<Record<PayCategory['TypeID'], ColumnKey>> = {
  [WORK]: `${own}.workTotal`,
  [OTHER_TIME]: `${own}.otherTotal`,
  [OVERTIME]: `${own}.overtimeTotal`,
  [SHIFT_DIFFERENTIAL]: `${own}.differentialTotal`,
  [PAY_ADJUSTMENT]: `${own}.adjustmentTotal`,
};
/** Figures of their own, whether or not they call themselves a total. */
const figures: Readonly<Record<string, ColumnKey>> = {
  [REGULAR_HOURS]: `${own}.regularHours`,
  [TOTAL_EARNINGS]: `${own}.totalEarnings`,
  [PAID_HOURS]: `${own}.totalPaidHours`,
  [UNPAID_HOURS]: `${own}.unpaidHours`,
};

export const isStatus = ({ TypeID, EntityID }: PayCategory) => TypeID === STATUS && EntityID.toLowerCase() === 'status';

/** What a column is called: a key or a ready text. */
export function titleOf(category: PayCategory): string {
  const { TypeID, EntityID, IsTotal, Name = '' } = category;
  if (isStatus(category)) return `${own}.status` satisfies ColumnKey;
  return (TypeID === FIGURE ? figures[EntityID] : IsTotal && totals[TypeID]) || Name;
}

/** What its name alone does not tell. */
export function explanationOf(category: PayCategory): ColumnKey | undefined {
  if (category.TypeID === WORK && category.IsTotal) return `${own}.workTotal.about`;
  return isFigure(category, REGULAR_HOURS) ? `${own}.regular.about` : undefined;
}

/** A total has the id of one of its type in some services. */
export const keyOf = ({ TypeID, EntityID, IsTotal }: PayCategory) => `${TypeID}-${IsTotal && TypeID < FIGURE ? 'total' : EntityID}`;

/** By its key, which is the same where the service numbers them. */
const isFigure = (category: PayCategory, figure: string) => keyOf(category) === `${FIGURE}-${figure}`;

export const canSeeCategory = (category: PayCategory, { timeCards, adjustments }: SummaryRights) => {
  if (category.TypeID === STATUS) return true;
  return category.TypeID === PAY_ADJUSTMENT || isFigure(category, TOTAL_EARNINGS) ? adjustments : timeCards;
};

const category = (TypeID: PayCategory['TypeID'], EntityID: string, IsTotal = true): PayCategory => ({
  TypeID,
  EntityID,
  Name: '',
  IsTotal,
});
export const statusCategory = category(STATUS, 'Status', false);
export const allAdjustmentsCategory = category(PAY_ADJUSTMENT, '0');
/** What the standard layout shows, to begin a copy of it with. */
export const standardCategories: readonly PayCategory[] = [
  allAdjustmentsCategory,
  category(FIGURE, REGULAR_HOURS),
  category(FIGURE, UNPAID_HOURS),
  category(OVERTIME, '0'),
  category(FIGURE, PAID_HOURS),
  statusCategory,
];
