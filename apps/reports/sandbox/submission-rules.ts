import { findKey, isEqual, without } from 'es-toolkit';
import {
  allEntriesId,
  fileTypes,
  ledgerGroupings,
  ledgerPeriods,
  periods,
} from '../src/data/codes';
import type { Choice, ReportInputs, ReportSubmission } from '../src/data/records';

/** The data for checking an option: the choices that the form offered, and the current time. */
export interface ValidationBasis {
  inputs: ReportInputs;
  now: number;
}
export type ListName =
  | (
      | 'employees'
      | 'layouts'
      | 'agencies'
      | 'vendors'
      | 'jobs'
      | 'positions'
      | 'assignments'
      | 'locations'
      | 'policies'
      | 'states'
    )
  | ('earningsAndDeductions' | 'orgUnits' | (typeof columns)[number]);
interface Option {
  isValid(value: unknown, basis: ValidationBasis): boolean;
  isOptional?: true;
  /** The list from which the value has to come. */
  from?: ListName;
}
interface SubmissionRule {
  companies: 'one' | 'several';
  options: Readonly<Record<string, Option>>;
  /** Returns the name of an option that doesn't fit the others. */
  fault?(submission: ReportSubmission, basis: ValidationBasis): string | undefined;
}

const day = 86_400_000;
const year = 365.25 * day;

const oneOf = (...values: readonly unknown[]): Option => ({
  isValid: (value) => values.includes(value),
});
const oneOfLists = (...values: readonly (readonly string[])[]): Option => ({
  isValid: (value) => values.some((list) => isEqual(value, list)),
});
const isSubset = (value: unknown, of: readonly string[]): value is string[] =>
  Array.isArray(value) &&
  new Set(value).size === value.length &&
  value.every((code) => of.includes(code));
/** Accepts one or more of these codes. */
const oneOrMoreOf = (...codes: readonly string[]): Option => ({
  isValid: (value) => isSubset(value, codes) && value.length > 0,
});
/** Accepts any number of these codes, also none. */
const anyOf = (...codes: readonly string[]): Option => ({
  isValid: (value) => isSubset(value, codes),
});
const flag = oneOf(true, false);
const text: Option = { isValid: (value) => typeof value === 'string' };
const optional = (option: Option): Option => ({ ...option, isOptional: true });

interface Branch extends Choice {
  children?: Branch[];
}
const idsIn = (choices: readonly Branch[] = []): string[] =>
  choices.flatMap(({ id, children }) => [id, ...idsIn(children)]);
/** Accepts any entries of this list, also none. */
const anyOfList = (from: ListName): Option => ({
  from,
  isValid: (value, { inputs }) =>
    (from === 'employees' && isEqual(value, [allEntriesId])) ||
    isSubset(value, idsIn(inputs[from])),
});
/** Accepts one or more entries of this list. If the list is empty, it accepts none. */
const oneOrMoreOfList = (from: ListName): Option => ({
  from,
  isValid(value, basis) {
    const isEmptyList = idsIn(basis.inputs[from]).length === 0;
    return anyOfList(from).isValid(value, basis) && (isEmptyList || !isEqual(value, []));
  },
});
const layout: Option = {
  from: 'layouts',
  isValid: (value, { inputs }) => idsIn(inputs.layouts).includes(value as string),
};

/**
 * Accepts a moment that is midnight in UTC or in the user's time zone. Two days are added to the
 * limits, because it can be another day there.
 */
const dayWithin = ({ yearsBack = 50, yearsAhead = 1 }): Option => ({
  isValid(value, { now }) {
    if (typeof value !== 'number' || !Number.isInteger(value)) return false;
    const isMidnight = value % day <= day / 2;
    const earliest = now - yearsBack * year - 2 * day;
    const latest = now + yearsAhead * year + 2 * day;
    return isMidnight && earliest <= value && value <= latest;
  },
});
const days = ({ yearsBack = 50, periodCodes = periods as readonly string[] } = {}) => ({
  startDateMs: dayWithin({ yearsBack }),
  endDateMs: dayWithin({ yearsBack }),
  dateType: oneOf('RANGE'),
  dateRangeType: oneOf(...periodCodes),
});
/** Both dates are optional. The page uses two different names for the check date. */
const daysOfPayrolls = (yearsAhead: number) => ({
  startDateMs: optional(dayWithin({ yearsAhead })),
  endDateMs: optional(dayWithin({ yearsAhead })),
  dateType: oneOf('CHECK', 'OV_CHK_DT', 'PERIOD_END'),
  dateRangeType: oneOf(...periods),
});
const isBackwards = ({ startDateMs = 0, endDateMs = Number.POSITIVE_INFINITY }: ReportSubmission) =>
  endDateMs < startDateMs;

const file = { outputFormat: oneOf(...fileTypes) };
const laidOut = { ...file, layoutId: layout };
const statuses = ['OV_ACTIVE', 'OV_INACTIVE', 'OV_TERM'];
const mask = oneOf('OV_MASK', 'OV_UNMASK');
const maskOrNone = oneOf('OV_MASK', 'OV_UNMASK', 'OV_SUPPRESS');
const identifier = oneOf('OV_EMP_ID', 'OV_CLK_ID');
const detailsOrTotals = oneOf('showDetails', 'showTotals');
const perPerson = {
  maskSsn: mask,
  employeeIdentifier: identifier,
  sortBy: oneOf('OV_EMP_NM', 'OV_EMP_IDFR'),
  groupBy: oneOfLists([], ['OV_BY_ORG_LVL'], ['OV_BY_ORG_LVL', 'OV_INC_TTLS']),
};
const columns = [
  'hoursColumns',
  'earningsColumns',
  'otherItemsColumns',
  'reimbursementsColumns',
  'employeeDeductionsColumns',
] as const;

const submissionRule = (
  companies: SubmissionRule['companies'],
  options: SubmissionRule['options'] = {},
  fault?: SubmissionRule['fault'],
): SubmissionRule => ({ companies, options, fault });

/**
 * The options that each report accepts, by the form in which it runs. Missing or additional options
 * are rejected.
 */
export const runRequestRulesByReport: Readonly<Record<string, SubmissionRule>> = {
  '401SOC': submissionRule('one', days()),
  CDFTC: submissionRule('one', laidOut),
  CEDDTC: submissionRule('one', file),
  EMPDCF: submissionRule('several', {
    ...laidOut,
    employees: oneOrMoreOfList('employees'),
    employeeStatus: oneOrMoreOf(...statuses),
  }),
  EMPDTC: submissionRule('one', laidOut),
  ESRALD: submissionRule(
    'one',
    {
      ...days(),
      calculationType: oneOf('payPeriodEndDate', 'percentAllocation', 'fullYear'),
      includeChildCompanies: flag,
    },
    // Only parent companies have child companies.
    ({ includeChildCompanies, clients: [client] }, { inputs }) => {
      const isParent = inputs.clients.some(
        ({ caid, relationType }) => caid === client!.caid && relationType === 'PARENT',
      );
      return includeChildCompanies && !isParent ? 'includeChildCompanies' : undefined;
    },
  ),
  HRHNBD: submissionRule('one'),
  HREEDD: submissionRule(
    'one',
    {
      startDateMs: dayWithin({ yearsBack: 10, yearsAhead: 10 }),
      endDateMs: optional(dayWithin({ yearsBack: 10, yearsAhead: 10 })),
      dateType: oneOf('RANGE'),
    },
    ({ startDateMs, endDateMs = startDateMs }) =>
      endDateMs === startDateMs ? undefined : 'endDateMs',
  ),
  HRFEED: submissionRule('one', { ...days(), includeDetail: flag }),
  HRSFZG: submissionRule('one', { planYear: oneOf('current', 'previous') }),
  ODESRT: submissionRule('several', { ...days({ yearsBack: 10 }), ...laidOut }),
  ODGPPS: submissionRule('several', { ...days(), subtitle: optional(text) }),
  ODNTPD: submissionRule('one', {
    ...daysOfPayrolls(Number.POSITIVE_INFINITY),
    ...perPerson,
    employeeStatus: oneOfLists(['OV_ACTIVE'], statuses),
    employeeTypes: oneOfLists(['OV_EMPS']),
  }),
  ODPR13: submissionRule('one', { ...days(), ...perPerson }),
  RETPD: submissionRule('several', { ...daysOfPayrolls(1), ...laidOut }),

  SGLDAY: submissionRule('one', {
    startDateMs: dayWithin({ yearsBack: 10, yearsAhead: 1 }),
    endDateMs: dayWithin({ yearsBack: 10, yearsAhead: 1 }),
    dateType: oneOf('CHECK'),
  }),
  RNGRPT: submissionRule('several', { ...days(), ...laidOut }),
  CMPRPT: submissionRule('one'),

  AUDITR: submissionRule(
    'several',
    {
      ...days(),
      auditSection: oneOrMoreOf('OV_EMP', 'OV_COMP'),
      companyDataGroups: anyOf(
        'OV_PROLL_OVR_IMP',
        'OV_COMP_CONT_ADD',
        'OV_COMP_WTHLD_TAX',
        'OV_AGNCY_VEND',
        'OV_GL_COA',
      ),
      employeeDataGroups: anyOf(
        'OV_CSTM_FLDS',
        'OV_DIR_DEP',
        'OV_EEIC_STATIC',
        'OV_EEIC_PAY_RATES_SAL',
        'OV_EE_TAX_SETUP',
        'OV_EE_EMP_DATA',
        'OV_EE_WC_DATA',
        'OV_EE_EARN_DED',
        'OV_LAB_DIST_JC',
      ),
      changesMadeBy: oneOrMoreOf('OV_BY_VNDL', 'OV_BY_EXT_USR'),
      maskBankAccount: maskOrNone,
      sortWithinCompany: oneOf('OV_DATA_GRP_MOD_DT', 'OV_CHGS_MADE_BY'),
      employeeIdentifier: identifier,
      sortWithinEmployees: oneOf('OV_EMP_NM', 'OV_EMP_ID', 'OV_CLK_ID'),
      groupBy: oneOfLists([], ['OV_GRP_ORG_STRUCT']),
      maskSsn: maskOrNone,
      subtitle: optional(text),
    },
    ({ auditSection, companyDataGroups, employeeDataGroups }) => {
      const isWithout = (section: string, groups: unknown) =>
        (auditSection as string[]).includes(section) && (groups as string[]).length === 0;
      if (isWithout('OV_COMP', companyDataGroups)) return 'companyDataGroups';
      return isWithout('OV_EMP', employeeDataGroups) ? 'employeeDataGroups' : undefined;
    },
  ),
  GLJSOD: submissionRule(
    'one',
    {
      ...days({ periodCodes: ledgerPeriods }),
      organizeTransactions: oneOf(...Object.values(ledgerGroupings)),
      includeEeName: flag,
    },
    ({ startDateMs = 0, endDateMs = 0, organizeTransactions, includeEeName }) => {
      if (endDateMs - startDateMs > 2 * 366 * day) return 'endDateMs';
      return includeEeName && organizeTransactions === ledgerGroupings.account
        ? 'includeEeName'
        : undefined;
    },
  ),
  PAYSUM: submissionRule(
    'several',
    {
      ...days(),
      reportTotals: oneOfLists(['EMPLOYEE', 'DETAIL'], ['EMPLOYEE', 'SUMMARY'], ['COMPANY']),
      eachPayrollProcessed: detailsOrTotals,
      earningsWithSameDescriptionAndRate: detailsOrTotals,
      groupBy: {
        isValid: (value) =>
          isEqual(value, []) ||
          (isSubset(value, ['OV_BY_ORG', 'OV_ERN_SEC', 'OV_ALL_OTHR_SEC']) &&
            value[0] === 'OV_BY_ORG'),
      },
      maskBankAccount: maskOrNone,
      boldAmount: oneOf('OV_CHK_AMT', 'OV_NET_PAY_AMT'),
      netPayAmountForManualChecks: flag,
      checkNumberForNegotiableChecks: flag,
      useCustomColumnHeadings: flag,
      ...Object.fromEntries(columns.map((name) => [name, anyOfList(name)])),
    },
    (submission) =>
      submission['useCustomColumnHeadings']
        ? undefined
        : columns.find((name) => (submission[name] as readonly string[]).length > 0),
  ),
  JOBCST: submissionRule('one', {
    ...days(),
    jobs: oneOrMoreOfList('jobs'),
    additionalSubtotaling: oneOf('OV_NONE', 'OV_SEG_1', 'OV_SEG_12', 'OV_SEG_123'),
    reportDetailsTotals: detailsOrTotals,
    hoursDetailsTotals: detailsOrTotals,
  }),
  LABDST: submissionRule('one', {
    ...days(),
    assignments: oneOrMoreOfList('assignments'),
    locations: oneOrMoreOfList('locations'),
    positions: oneOrMoreOfList('positions'),
    orgUnits: oneOrMoreOfList('orgUnits'),
    sortBy: oneOf('OV_EMP_NM', 'OV_EMP_IDFR', 'OV_EMP_SSN'),
  }),
  AGYPAY: submissionRule('one', {
    ...days(),
    agencies: oneOrMoreOfList('agencies'),
    vendors: anyOfList('vendors'),
    earningsAndDeductions: anyOfList('earningsAndDeductions'),
    sortBy: oneOf('OV_EMP_NM', 'OV_EMP_SSN'),
  }),
  WCPREM: submissionRule('one', {
    ...days(),
    policies: anyOfList('policies'),
    states: anyOfList('states'),
    employeeTypes: anyOf('OV_EMPS', 'OV_ICS'),
    employeeAddress: flag,
    employeeAnnualWage: flag,
    ...file,
  }),
};

const commonFields = ['renditionId', 'reportName', 'clients'];

/** Returns the name of the first invalid field of a submission, or `undefined`. */
export function faultyFieldIn(
  submission: ReportSubmission,
  basis: ValidationBasis,
): string | undefined {
  const { companies, options, fault } = runRequestRulesByReport[submission.renditionId]!;
  const { clients, reportName } = submission;
  const [unknown] = without(Object.keys(submission), ...commonFields, ...Object.keys(options));
  if (unknown) return unknown;
  if (typeof reportName !== 'string') return 'reportName';
  const caids = Array.isArray(clients) ? clients.map((client) => client?.caid) : [];
  const offeredCaids = basis.inputs.clients.map(({ caid }) => caid);
  const hasTooMany = companies === 'one' && caids.length > 1;
  if (!isSubset(caids, offeredCaids) || caids.length === 0 || hasTooMany) return 'clients';
  const invalidField = findKey(options, ({ isValid, isOptional }, name) => {
    const value = submission[name];
    return value === undefined ? !isOptional : !isValid(value, basis);
  });
  if (invalidField) return invalidField;
  if ('dateRangeType' in options && isBackwards(submission)) return 'endDateMs';
  return fault?.(submission, basis);
}
