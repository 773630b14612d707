import type { FilterCriterion, FilterGroupRecord } from '@vandrel/payroll/records';
import { groupBy } from 'es-toolkit';
import { PayrollApplicationConstants } from '../constants';

const { ALL_EMPLOYEES, ADVANCED_FILTER_TYPES } = PayrollApplicationConstants;

/** Whom a layout shows: a group of payees, or those who meet criteria, which may have been saved under a name. */
export interface PayeeFilter {
  /** Of a saved one. */
  id?: string;
  /** ALL_EMPLOYEES, a kind of payee, or for criteria the same as `internalType`. */
  type: string;
  internalType: keyof typeof ADVANCED_FILTER_TYPES;
  displayName?: string;
  criteria?: readonly FilterCriterion[];
  /** How many criteria there are. */
  filterCount?: number;
}

/** What somebody does with filters, by the names of `ADVANCED_FILTERS_EVENTS`. */
export interface AdvancedFilterEvent {
  name: keyof typeof PayrollApplicationConstants.ADVANCED_FILTERS_EVENTS;
  data?: Partial<PayeeFilter>;
}

export const everybody: PayeeFilter = { type: ALL_EMPLOYEES, internalType: ADVANCED_FILTER_TYPES.QUICK };

export const savedFilter = ({ id, displayName, criteria }: FilterGroupRecord): PayeeFilter => ({
  id: id.entityKey,
  type: ADVANCED_FILTER_TYPES.SAVED,
  internalType: ADVANCED_FILTER_TYPES.SAVED,
  displayName,
  criteria,
  filterCount: criteria.length,
});
/** One that nobody has saved. Without criteria, it is everybody. */
export const customFilter = (criteria: readonly FilterCriterion[]): PayeeFilter =>
  criteria.length === 0
    ? everybody
    : { type: ADVANCED_FILTER_TYPES.CUSTOM, internalType: ADVANCED_FILTER_TYPES.CUSTOM, criteria, filterCount: criteria.length };

/** The criteria as reports name them, without those that apply anyway. */
export function getFilterCriteriaString(
  { type, internalType, criteria = [] }: PayeeFilter,
  requiredDefaults: readonly (readonly Pick<FilterCriterion, 'value'>[])[] = [],
): string {
  if (type === ALL_EMPLOYEES) return '';
  if (internalType === ADVANCED_FILTER_TYPES.QUICK) return type;
  const isChosen = ({ value }: Pick<FilterCriterion, 'value'>) => criteria.some((one) => one.value === value);
  const usual = requiredDefaults.filter((group) => group.every(isChosen)).flat();
  const told = criteria.filter(({ value }) => !usual.some((one) => one.value === value));
  return Object.entries(groupBy(told, ({ key }) => key))
    .map(([key, some]) => `(${key}) ${some.map(({ displayName }) => displayName).join(', ')}`)
    .join(' >> ');
}
