import type { TaxAgency } from '../shared/agency-records';

/** The states in which Middesk registers companies for unemployment taxes. */
const states = [
  'Alaska',
  'California',
  'Colorado',
  'Connecticut',
  'Delaware',
  'Illinois',
  'Iowa',
  'Kentucky',
  'Massachusetts',
  'Maine',
  'Michigan',
  'Minnesota',
  'Mississippi',
  'Nebraska',
  'Nevada',
  'North Dakota',
  'Ohio',
  'Pennsylvania',
  'Rhode Island',
  'South Carolina',
  'South Dakota',
  'Vermont',
  'Wyoming',
];

/**
 * True if Middesk can register companies with this agency. `isRestricted` limits it to unemployment
 * taxes in some states.
 */
export const isMiddeskValid = (
  { agencyName, regulations = [] }: TaxAgency,
  isRestricted = false,
): boolean => {
  if (!isRestricted) return true;
  const isForUnemployment = regulations.some(({ taxTypeName }) =>
    taxTypeName.toUpperCase().includes('UNEMPLOYMENT'),
  );
  return isForUnemployment && states.some((state) => agencyName.startsWith(state));
};
