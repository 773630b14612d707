import type { Envelope, ListAnswer, Op, WallClock } from '../records/records';
import type { CustomLayoutColumn } from './time-card-summary';

type None = Record<string, never>;

/** A set of columns that a user has chosen for the summary of time cards. */
export interface CustomLayout {
  CustomLayoutID: number;
  Name?: string;
  /** If no layout is the default, the summary opens with the standard one. */
  IsDefault: boolean;
  LastUsed?: WallClock;
}
/** What a column can show. The position of the column is its index in the list. */
export type PayCategory = Omit<CustomLayoutColumn, 'OrdinalPosition'>;

export interface TimeCardLayoutOperations {
  'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER': Op<
    None,
    { CustomLayouts?: CustomLayout[] }
  >;
  /**
   * Returns all columns of the company: kinds of time, pay adjustments, their totals, other figures
   * and the status.
   */
  'ADMIN.TIMETRACK.TIMECARD.GET_PAY_CATEGORIES': Op<None, ListAnswer<PayCategory>>;
  /** With an id of 0, it creates a new layout, and the response has its id. */
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.UPSERT_CUSTOM_LAYOUT_FOR_USER': Op<
    {
      CustomLayoutName: string;
      CustomLayoutColumnList: readonly PayCategory[];
      CustomLayoutID: number;
    },
    Envelope & { CustomLayoutID?: number }
  >;
  'ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT': Op<{ CustomLayoutID: number }, Envelope>;
  /** -1 is the standard layout. */
  'ADMIN.TIMECARD.SET_DEFAULT_LAYOUT': Op<{ CustomLayoutID: number }, Envelope>;
  'ADMIN.TIMETRACK.CUSTOMLAYOUT.SET_DEFAULT_LAYOUT': Op<{ CustomLayoutID: number }, Envelope>;
}
