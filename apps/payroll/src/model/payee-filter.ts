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

export const everybodyFilter: PayeeFilter = { type: ALL_EMPLOYEES, internalType: ADVANCED_FILTER_TYPES.QUICK };

export const savedFilter = ({ id, displayName, criteria }: FilterGroupRecord): PayeeFilter => ({
  id: id.entityKey,
  type: ADVANCED_FILTER_TYPES.SAVED,
  internalType: ADVANCED_FILTER_TYPES.SAVED,
  displayName,
  criteria,
  filterCount: criteria.length,
});
/** One that nobody has saved. Without criteria, it is everybody; one kind of payees alone is found without the service. */
export function customFilter(criteria: readonly FilterCriterion[]): PayeeFilter {
  const [first, ...others] = criteria;
  const { QUICK, CUSTOM } = ADVANCED_FILTER_TYPES;
  if (!first) return everybodyFilter;
  if (isPayTypeCriterion(first) && others.length === 0) return { type: first.value, internalType: QUICK };
  return { type: CUSTOM, internalType: CUSTOM, criteria, filterCount: criteria.length };
}
export const isPayTypeCriterion = ({ key }: FilterCriterion): boolean => key === 'PAY_TYPE';

/** The criteria that it stands for. */
export const criteriaOf = ({ type, internalType, criteria = [] }: PayeeFilter): readonly FilterCriterion[] =>
  internalType === ADVANCED_FILTER_TYPES.QUICK && type !== ALL_EMPLOYEES ? [{ key: 'PAY_TYPE', value: type, displayName: type }] : criteria;
export function isForVendors(filter: PayeeFilter): boolean {
  const kinds = criteriaOf(filter).filter(isPayTypeCriterion);
  return kinds.length > 0 && kinds.every(({ value }) => value === 'VENDOR');
}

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
