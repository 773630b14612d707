import type { Envelope, ListAnswer, Op, WallClock } from '../records/records';
import type { CustomLayoutColumn } from './time-card-summary';

type None = Record<string, never>;

/** Columns that a user has put together for the summary of time cards. */
export interface CustomLayout {
  CustomLayoutID: number;
  Name?: string;
  /** None is where the user begins with the standard one. */
  IsDefault: boolean;
  LastUsed?: WallClock;
}
/** What a column can show. Its place is the one that it has in the list. */
export type PayCategory = Omit<CustomLayoutColumn, 'OrdinalPosition'>;

/** Everybody has layouts of their own. */
export interface TimeCardLayoutOperations {
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER': Op<None, { CustomLayouts?: CustomLayout[] }>;
  /** All that the company has: kinds of time and of pay adjustments, their totals, the figures, and the status. */
  'ADMIN.TIMETRACK.TIMECARD.GET_PAY_CATEGORIES': Op<None, ListAnswer<PayCategory>>;
  /** An id of 0 for a new one, whose own id the answer tells. */
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.UPSERT_CUSTOM_LAYOUT_FOR_USER': Op<
    { CustomLayoutName: string; CustomLayoutColumnList: readonly PayCategory[]; CustomLayoutID: number },
    Envelope & { CustomLayoutID?: number }
  >;
  'ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT': Op<{ CustomLayoutID: number }, Envelope>;
  /** -1 is the standard one. */
  'ADMIN.TIMECARD.SET_DEFAULT_LAYOUT': Op<{ CustomLayoutID: number }, Envelope>;
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.SET_DEFAULT_LAYOUT': Op<{ CustomLayoutID: number }, Envelope>;
}
