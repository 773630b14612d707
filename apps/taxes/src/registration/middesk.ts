import type { TaxAgency } from '../shared/agency-records';

/** The states in which Middesk registers companies for unemployment taxes. */
const states = [
  ...[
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
  ],
  ...[
    'Minnesota',
    'Mississippi',
    'Nebraska',
    'Nevada',
    'North Dakota',
    'Ohio',
    'Pennsylvania',
    'Rhode Island',
    'South Carolina',
  ],
  ...['South Dakota', 'Vermont', 'Wyoming'],
];

export const isMiddeskValid = (
  { agencyName, regulations = [] }: TaxAgency,
  isRestricted = false,
): boolean =>
  !isRestricted ||
  (regulations.some(({ taxTypeName }) => taxTypeName.toUpperCase().includes('UNEMPLOYMENT')) &&
    states.some((state) => agencyName.startsWith(state)));
