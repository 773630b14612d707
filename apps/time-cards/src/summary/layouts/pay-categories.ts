import type { PayCategory } from '@vandrel/time/operations';
import type { SummaryRights } from '../statuses';
import type { Key as ColumnKey } from '../texts/en';

/** The one that every company has. */
export const standardLayout = -1;

const own = 'vandrel.app.time.cards.column';
const totals: Partial<Record<PayCategory['TypeID'], ColumnKey>> = {
  1: `${own}.workTotal`,
  2: `${own}.otherTotal`,
  3: `${own}.overtimeTotal`,
  4: `${own}.differentialTotal`,
  5: `${own}.adjustmentTotal`,
};
/** Figures of their own, whether or not they call themselves a total. */
const figures: Readonly<Record<string, ColumnKey>> = {
  1: `${own}.regularHours`,
  2: `${own}.totalEarnings`,
  3: `${own}.totalPaidHours`,
  4: `${own}.unpaidHours`,
};

export const isStatus = ({ TypeID, EntityID }: PayCategory) => TypeID === 7 && EntityID.toLowerCase() === 'status';

/** What a column is called: a key or a ready text. */
export function titleOf(category: PayCategory): string {
  const { TypeID, EntityID, IsTotal, Name = '' } = category;
  if (isStatus(category)) return `${own}.status` satisfies ColumnKey;
  return (TypeID === 6 ? figures[EntityID] : IsTotal && totals[TypeID]) || Name;
}

/** A total has the id of one of its type in some services. */
export const keyOf = ({ TypeID, EntityID, IsTotal }: PayCategory) => `${TypeID}-${IsTotal && TypeID < 6 ? 'total' : EntityID}`;

export const maySee = ({ TypeID, EntityID }: PayCategory, { timeCards, adjustments }: SummaryRights) => {
  if (TypeID === 7) return true;
  return TypeID === 5 || (TypeID === 6 && EntityID === '2') ? adjustments : timeCards;
};

const category = (TypeID: PayCategory['TypeID'], EntityID: string, IsTotal = true): PayCategory => ({
  TypeID,
  EntityID,
  Name: '',
  IsTotal,
});
export const status = category(7, 'Status', false);
export const allAdjustments = category(5, '0');
/** What the standard layout shows, to begin a copy of it with. */
export const standardCategories: readonly PayCategory[] = [
  allAdjustments,
  category(6, '1'),
  category(6, '4'),
  category(3, '0'),
  category(6, '3'),
  status,
];
