import type { FilterCriterion, FilterGroupRecord } from '@vandrel/payroll/records';
import { groupBy } from 'es-toolkit';
import { PayrollApplicationConstants } from '../constants';

const { ALL_EMPLOYEES, ADVANCED_FILTER_TYPES } = PayrollApplicationConstants;

/** A filter for payees: a group of payees, or criteria that may be saved under a name. */
export interface PayeeFilter {
  /** The id of a saved filter. */
  id?: string;
  /** ALL_EMPLOYEES or a group of payees. With criteria, it equals `internalType`. */
  type: string;
  internalType: keyof typeof ADVANCED_FILTER_TYPES;
  displayName?: string;
  criteria?: readonly FilterCriterion[];
  filterCount?: number;
}

/** What a user does with filters, by the names of `ADVANCED_FILTERS_EVENTS`. */
export interface AdvancedFilterEvent {
  name: keyof typeof PayrollApplicationConstants.ADVANCED_FILTERS_EVENTS;
  data?: Partial<PayeeFilter>;
}

export const everybodyFilter: PayeeFilter = {
  type: ALL_EMPLOYEES,
  internalType: ADVANCED_FILTER_TYPES.QUICK,
};

export const savedFilter = ({ id, displayName, criteria }: FilterGroupRecord): PayeeFilter => ({
  id: id.entityKey,
  type: ADVANCED_FILTER_TYPES.SAVED,
  internalType: ADVANCED_FILTER_TYPES.SAVED,
  displayName,
  criteria,
  filterCount: criteria.length,
});
/**
 * Creates an unsaved filter. Without criteria it matches all payees. A single group of payees is
 * filtered without a request.
 */
export function customFilter(criteria: readonly FilterCriterion[]): PayeeFilter {
  const [first, ...others] = criteria;
  const { QUICK, CUSTOM } = ADVANCED_FILTER_TYPES;
  if (!first) return everybodyFilter;
  if (isPayTypeCriterion(first) && others.length === 0)
    return { type: first.value, internalType: QUICK };
  return { type: CUSTOM, internalType: CUSTOM, criteria, filterCount: criteria.length };
}
export const isPayTypeCriterion = ({ key }: FilterCriterion): boolean => key === 'PAY_TYPE';

export const criteriaOf = ({
  type,
  internalType,
  criteria = [],
}: PayeeFilter): readonly FilterCriterion[] =>
  internalType === ADVANCED_FILTER_TYPES.QUICK && type !== ALL_EMPLOYEES
    ? [{ key: 'PAY_TYPE', value: type, displayName: type }]
    : criteria;
export function isForVendors(filter: PayeeFilter): boolean {
  const payTypes = criteriaOf(filter).filter(isPayTypeCriterion);
  return payTypes.length > 0 && payTypes.every(({ value }) => value === 'VENDOR');
}

/** Returns the criteria as text for analytics, without those that always apply. */
export function getFilterCriteriaString(
  { type, internalType, criteria = [] }: PayeeFilter,
  requiredDefaults: readonly (readonly Pick<FilterCriterion, 'value'>[])[] = [],
): string {
  if (type === ALL_EMPLOYEES) return '';
  if (internalType === ADVANCED_FILTER_TYPES.QUICK) return type;
  const isChosen = ({ value }: Pick<FilterCriterion, 'value'>) =>
    criteria.some((one) => one.value === value);
  const defaults = requiredDefaults.filter((group) => group.every(isChosen)).flat();
  const others = criteria.filter(({ value }) => !defaults.some((one) => one.value === value));
  const textsByKey = Object.entries(groupBy(others, ({ key }) => key)).map(([key, group]) => {
    const names = group.map(({ displayName }) => displayName);
    return `(${key}) ${names.join(', ')}`;
  });
  return textsByKey.join(' >> ');
}
