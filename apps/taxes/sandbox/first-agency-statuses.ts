import { StateGeoAreaType } from '@vandrel/company/geo-areas';
import type { SigningEvent } from '@vandrel/sandbox/documents-to-sign';
import type { Company } from '@vandrel/sandbox/world';
import type { Signatory } from '../src/shared/agency-records';
import { agencyIdsIn } from './state-agencies';

export interface FirstAgencyStatus {
  /** The company's number, if its settings don't contain this tax. */
  number?: string;
  appliedFor?: 'PENDING_APPLICATION' | 'PENDING_MID_DESK';
  isPeoManaged?: true;
  /** True if the company has employees in this state, but hasn't paid them yet. */
  isUnpaid?: true;
  enrolment?: FirstEnrolment;
}
interface FirstEnrolment {
  daysAgo: number;
  /** Missing if the company stopped before choosing a signer. */
  signatory?: Signatory;
  /** What happened to the documents, for example that they were signed or declined. */
  event?: SigningEvent;
  isDeclined?: true;
}

const ruth: Signatory = { ueid: 'guid-group-amsel', title: 'Owner' };
const nora: Signatory = { ueid: 'guid-admin-okafor', title: 'Owner' };
/** An email address that can never be reached. */
const unreachable: Signatory = {
  name: 'Halvard Wren',
  title: 'Partner',
  email: 'halvard@alder-and-wren.invalid',
  phone: '412-555-0148',
};
const signedStatus = (daysAgo: number, signatory: Signatory): FirstAgencyStatus => ({
  enrolment: { daysAgo, signatory, event: 'signing_complete' },
});

/** The possible statuses. The agencies of the largest company get them in turn. */
const statusesInTurn: readonly FirstAgencyStatus[] = [
  signedStatus(220, ruth),
  {},
  signedStatus(140, ruth),
  { enrolment: { daysAgo: 2, signatory: ruth } },
  signedStatus(0, ruth),
  { enrolment: { daysAgo: 5, signatory: ruth, event: 'decline' } },
  { enrolment: { daysAgo: 9, isDeclined: true } },
  { enrolment: { daysAgo: 45, signatory: ruth } },
  { ...signedStatus(12, ruth), isUnpaid: true },
  { enrolment: { daysAgo: 1, signatory: ruth, event: 'id_check_failed' } },
  { number: '', appliedFor: 'PENDING_APPLICATION' },
  { enrolment: { daysAgo: 4 } },
];
/** One agency in each of the fifty states. */
const larkspurStatuses = Object.fromEntries(
  StateGeoAreaType.filter(({ abbreviation }) => abbreviation !== 'DC').map((state, index) => {
    const ids = agencyIdsIn(state);
    return [
      ids[(index + 1) % ids.length]!,
      { number: `${52_1036_120 + index * 7919}`, ...statusesInTurn[index % statusesInTurn.length] },
    ];
  }),
);

const statusesByCompany: Readonly<Record<string, Readonly<Record<string, FirstAgencyStatus>>>> = {
  // The company has just hired its first employee in New York.
  A10071: { 'OH-TAX': signedStatus(300, nora), 'OH-UI': {}, 'NY-TAX': {}, 'NY-UI': {} },
  A10120: larkspurStatuses,
  A10140: {
    'PA-TAX': { enrolment: { daysAgo: 3, signatory: unreachable } },
    'PA-UI': signedStatus(0, ruth),
  },
  A10150: { 'CO-TAX': { isPeoManaged: true }, 'CO-UI': {} },
};

/**
 * Returns the first status of each agency by its id. Companies without an entry here get the
 * agencies of their states.
 */
export const firstAgencyStatusesOf = ({
  caid,
  states,
}: Company): Readonly<Record<string, FirstAgencyStatus>> =>
  statusesByCompany[caid] ??
  Object.fromEntries(
    StateGeoAreaType.filter(({ value }) => states.some((one) => one === value)).flatMap((state) =>
      agencyIdsIn(state).map((id) => [id, {}]),
    ),
  );
