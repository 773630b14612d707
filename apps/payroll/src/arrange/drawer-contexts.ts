import type {
  EarningsLayoutRecord,
  FilterGroupRecord,
  PayTypeGroup,
} from '@vandrel/payroll/records';
import type { AdvancedFilterEvent, PayeeFilter } from '../model/payee-filter';

export interface EarningsLayoutListContext {
  /** The group of payees that the layout is for, if payees are shown in groups. */
  group?: PayTypeGroup;
  /**
   * Called with the chosen layout after the drawer has closed. Without it, the drawer returns an
   * `EarningsLayoutListAnswer`.
   */
  onChoose?(layoutId: string): void;
}
/**
 * What the drawer returns; undefined if the user chose nothing. `usualEarningsLayoutId` means no
 * layout.
 */
export interface EarningsLayoutListAnswer {
  layoutId: string;
}

/** The layout to edit. Without it, the drawer creates a new one. */
export interface EarningsLayoutContext {
  layout?: EarningsLayoutRecord;
}

export interface PayeeFilterListContext {
  /** The filter that is applied now. */
  filter?: PayeeFilter;
  /** Called when the user does something with a filter, for analytics. */
  onEvent?(event: AdvancedFilterEvent): void;
}
/** What the drawer returns; undefined if the user chose nothing. */
export interface PayeeFilterListAnswer {
  filter: PayeeFilter;
}

export interface PayeeFilterContext extends Pick<PayeeFilterListContext, 'onEvent'> {
  /** The saved filter to edit. Missing for a new one. */
  group?: FilterGroupRecord;
  criteria?: PayeeFilter['criteria'];
}
