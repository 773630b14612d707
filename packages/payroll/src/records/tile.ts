import type { ServerMessage } from '@vandrel/framework/messages';
import type { NumberOrText, PayPeriodStatus } from './records';

/**
 * The reason why a submitted payroll isn't paid yet:
 *
 * - INVOICE: the company has to pay an invoice of the firm first.
 * - RELEASE: the payroll can be paid as soon as the company releases it.
 * - WIRE: the firm waits for the company's wire transfer.
 * - REVIEW: the firm checks something, and calls the company if necessary.
 */
export interface TileHold {
  type?: 'INVOICE' | 'RELEASE' | 'WIRE' | 'REVIEW';
  /** In the user's language. */
  message?: string;
}

/** A payroll in the format for the dashboard. Dates are texts such as "2026-12-31". */
export interface PayrollTilePayPeriod {
  payPeriodId: string | number;
  payPeriodStatusId?: PayPeriodStatus;
  /** The name of the status, if the service sends a numeric id. */
  payPeriodStatus?: string;
  description?: string;
  checkDate?: string;
  startDate?: string;
  endDate?: string;
  /** The deadline for submitting the payroll. */
  submitDateTime?: string;
  /** The most expensive problem comes first. */
  holds?: TileHold[];
  hasTimeDelay?: boolean;
  /** True if the payroll has problems that can still be solved. */
  hasInsights?: boolean;
  /**
   * The money that the company needs in its account. Missing if it needs none. Null or missing if
   * the user may not see it.
   */
  totalCashRequired?: NumberOrText | null;
  /** Missing for a payroll outside the schedule. */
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
  /** In the format "2026-12-31". */
  actualDate?: string;
}

export interface ReleaseAnswer {
  /** A message with the status "CRITICAL_ERROR" means that the release was refused. */
  messages?: ServerMessage[];
}
