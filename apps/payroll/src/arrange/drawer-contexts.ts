import type { EarningsLayoutRecord, FilterGroupRecord, PayTypeGroup } from '@vandrel/payroll/records';
import type { AdvancedFilterEvent, PayeeFilter } from '../model/payee-filter';

export interface EarningsLayoutListContext {
  /** Whom it is for, where payees stand in groups. */
  group?: PayTypeGroup;
  /** Takes the one that is chosen, once the drawer has gone. Without it, the drawer hands back `EarningsLayoutListAnswer`. */
  onChoose?(layoutId: string): void;
}
/** Nothing when nobody has chosen. `usualEarningsLayoutId` stands for no layout. */
export interface EarningsLayoutListAnswer {
  layoutId: string;
}

/** Without one, a new one is made. */
export interface EarningsLayoutContext {
  layout?: EarningsLayoutRecord;
}

export interface PayeeFilterListContext {
  /** The one that applies now. */
  filter?: PayeeFilter;
  /** Hears what people do with filters. */
  onEvent?(event: AdvancedFilterEvent): void;
}
/** Nothing when nobody has chosen. */
export interface PayeeFilterListAnswer {
  filter: PayeeFilter;
}

export interface PayeeFilterContext extends Pick<PayeeFilterListContext, 'onEvent'> {
  /** A saved one that is changed. */
  group?: FilterGroupRecord;
  /** What a new one begins with. */
  criteria?: PayeeFilter['criteria'];
}
