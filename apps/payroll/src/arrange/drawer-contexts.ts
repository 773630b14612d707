import type { EarningsLayoutRecord, FilterGroupRecord, PayTypeGroup } from '@vandrel/payroll/records';
import type { AdvancedFilterEvent, PayeeFilter } from '../model/payee-filter';

export interface EarningsLayoutsContext {
  /** Whom it is for, where payees stand in groups. */
  group?: PayTypeGroup;
  /** Takes the one that is chosen, once the drawer has gone. Without it, the drawer hands back `EarningsLayoutsAnswer`. */
  onChoose?(layoutId: string): void;
}
/** Nothing when nobody has chosen. `usualEarnings` stands for no layout. */
export interface EarningsLayoutsAnswer {
  layoutId: string;
}

/** Without one, a new one is made. */
export interface EarningsLayoutContext {
  layout?: EarningsLayoutRecord;
}

export interface PayeeFiltersContext {
  /** The one that applies now. */
  filter?: PayeeFilter;
  /** Hears what people do with filters. */
  onEvent?(event: AdvancedFilterEvent): void;
}
/** Nothing when nobody has chosen. */
export interface PayeeFiltersAnswer {
  filter: PayeeFilter;
}

export interface PayeeFilterContext extends Pick<PayeeFiltersContext, 'onEvent'> {
  /** A saved one that is changed. */
  group?: FilterGroupRecord;
  /** What a new one begins with. */
  criteria?: PayeeFilter['criteria'];
}
