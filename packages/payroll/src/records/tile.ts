import type { ServerMessage } from '@vandrel/framework/messages';
import type { Figure, PayPeriodStatus } from './records';

/**
 * Why a submitted payroll isn't paid yet.
 *
 * - INVOICE: the firm has to be paid first.
 * - RELEASE: nothing is in its way any more. It goes as soon as the company says so.
 * - WIRE: it waits for the company's wire transfer.
 * - REVIEW: the firm looks into something, and calls if it has to.
 */
export interface TileHold {
  type?: 'INVOICE' | 'RELEASE' | 'WIRE' | 'REVIEW';
  /** In the user's language. */
  message?: string;
}

/** A payroll as the dashboard needs it. Its days are written like "2026-12-31". */
export interface PayrollTilePayPeriod {
  payPeriodId: string | number;
  payPeriodStatusId?: PayPeriodStatus;
  /** Its name, where the service has numbered it. */
  payPeriodStatus?: string;
  description?: string;
  checkDate?: string;
  startDate?: string;
  endDate?: string;
  /** The last moment to submit it for its check date. */
  submitDateTime?: string;
  /** The costliest first. */
  holds?: TileHold[];
  hasTimeDelay?: boolean;
  /** Something would go wrong with it, and can be settled before. */
  hasInsights?: boolean;
  /** What the company has to have in its account; absent while that is nothing, null or absent for a user who may not see it. */
  totalCashRequired?: Figure | null;
  /** Absent for a payroll outside the schedule. */
  frequencyId?: string;
  frequency?: string;
  frequencyOrder?: number;
}

export type BankHoliday =
  | 'NEW_YEAR'
  | 'MARTIN_LUTHER_KING'
  | 'PRESIDENTS_DAY'
  | 'MEMORIAL'
  | 'JUNETEENTH'
  | 'INDEPENDENCE'
  | 'LABOUR_DAY'
  | 'COLUMBUS_DAY'
  | 'VETERANS'
  | 'THANKSGIVING'
  | 'CHRISTMAS';
type Quarter = 'Q1' | 'Q2' | 'Q3' | 'Q4';
type UpcomingDateType = BankHoliday | `${Quarter}_DEADLINE` | `${Quarter}_OTL_DEADLINE`;

export interface UpcomingDate {
  name?: UpcomingDateType;
  dateType?: 'HOLIDAY' | 'QUARTER_DEADLINE' | 'OTL_DEADLINE';
  /** Written like "2026-12-31". */
  actualDate?: string;
}

export interface ReleaseAnswer {
  /** One with the status "CRITICAL_ERROR" refuses the release. */
  messages?: ServerMessage[];
}
