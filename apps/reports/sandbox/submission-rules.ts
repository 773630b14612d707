import { isEqual, without } from 'es-toolkit';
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
  isRight(value: unknown, offer: ValidationBasis): boolean;
  isOptional?: true;
  /** The list from which the value has to come. */
  from?: ListName;
}
interface SubmissionRule {
  companies: 'one' | 'several';
  options: Readonly<Record<string, Option>>;
  /** Returns the name of an option that doesn't fit the others. */
  fault?(submission: ReportSubmission, offer: ValidationBasis): string | undefined;
}

const day = 86_400_000;
const year = 365.25 * day;

const one = (...values: readonly unknown[]): Option => ({
  isRight: (value) => values.includes(value),
});
const lists = (...values: readonly (readonly string[])[]): Option => ({
  isRight: (value) => values.some((list) => isEqual(value, list)),
});
const isSome = (value: unknown, of: readonly string[]): value is string[] =>
  Array.isArray(value) &&
  new Set(value).size === value.length &&
  value.every((code) => of.includes(code));
/** Accepts one or more of these codes. */
const some = (...codes: readonly string[]): Option => ({
  isRight: (value) => isSome(value, codes) && value.length > 0,
});
/** Accepts any number of these codes, also none. */
const someOrNone = (...codes: readonly string[]): Option => ({
  isRight: (value) => isSome(value, codes),
});
const flag = one(true, false);
const text: Option = { isRight: (value) => typeof value === 'string' };
const optional = (option: Option): Option => ({ ...option, isOptional: true });

interface Branch extends Choice {
  children?: Branch[];
}
const idsIn = (choices: readonly Branch[] = []): string[] =>
  choices.flatMap(({ id, children }) => [id, ...idsIn(children)]);
const chosen = (from: ListName, least = 1): Option => ({
  from,
  isRight(value, { inputs }) {
    const ids = idsIn(inputs[from]);
    return (
      isEqual(value, [allEntriesId]) ||
      (isSome(value, ids) && value.length >= Math.min(least, ids.length))
    );
  },
});
const layout: Option = {
  from: 'layouts',
  isRight: (value, { inputs }) => idsIn(inputs.layouts).includes(value as string),
};

/**
 * Accepts a moment that is midnight in UTC or in the user's time zone. Two days are added to the
 * limits, because it can be another day there.
 */
const dayWithin = (yearsBack: number, yearsAhead: number): Option => ({
  isRight: (value, { now }) =>
    Number.isInteger(value) &&
    (value as number) % day <= day / 2 &&
    now - yearsBack * year - 2 * day <= (value as number) &&
    (value as number) <= now + yearsAhead * year + 2 * day,
});
const days = (yearsBack = 50, yearsAhead = 1, codes: readonly string[] = periods) => ({
  startDateMs: dayWithin(yearsBack, yearsAhead),
  endDateMs: dayWithin(yearsBack, yearsAhead),
  dateType: one('RANGE'),
  dateRangeType: one(...codes),
});
/** Both dates are optional. The page uses two different names for the check date. */
const daysOfPayrolls = (yearsAhead: number) => ({
  startDateMs: optional(dayWithin(50, yearsAhead)),
  endDateMs: optional(dayWithin(50, yearsAhead)),
  dateType: one('CHECK', 'OV_CHK_DT', 'PERIOD_END'),
  dateRangeType: one(...periods),
});
const isBackwards = ({ startDateMs = 0, endDateMs = Number.POSITIVE_INFINITY }: ReportSubmission) =>
  endDateMs < startDateMs;

const file = { outputFormat: one(...fileTypes) };
const laidOut = { ...file, layoutId: layout };
const statuses = ['OV_ACTIVE', 'OV_INACTIVE', 'OV_TERM'];
const mask = one('OV_MASK', 'OV_UNMASK');
const maskOrNone = one('OV_MASK', 'OV_UNMASK', 'OV_SUPPRESS');
const identifier = one('OV_EMP_ID', 'OV_CLK_ID');
const detailsOrTotals = one('showDetails', 'showTotals');
const perPerson = {
  maskSsn: mask,
  employeeIdentifier: identifier,
  sortBy: one('OV_EMP_NM', 'OV_EMP_IDFR'),
  groupBy: lists([], ['OV_BY_ORG_LVL'], ['OV_BY_ORG_LVL', 'OV_INC_TTLS']),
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
    employees: chosen('employees'),
    employeeStatus: some(...statuses),
  }),
  EMPDTC: submissionRule('one', laidOut),
  ESRALD: submissionRule(
    'one',
    {
      ...days(),
      calculationType: one('payPeriodEndDate', 'percentAllocation', 'fullYear'),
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
      startDateMs: dayWithin(10, 10),
      endDateMs: optional(dayWithin(10, 10)),
      dateType: one('RANGE'),
    },
    ({ startDateMs, endDateMs = startDateMs }) =>
      endDateMs === startDateMs ? undefined : 'endDateMs',
  ),
  HRFEED: submissionRule('one', { ...days(), includeDetail: flag }),
  HRSFZG: submissionRule('one', { planYear: one('current', 'previous') }),
  ODESRT: submissionRule('several', { ...days(10), ...laidOut }),
  ODGPPS: submissionRule('several', { ...days(), subtitle: optional(text) }),
  ODNTPD: submissionRule('one', {
    ...daysOfPayrolls(Number.POSITIVE_INFINITY),
    ...perPerson,
    employeeStatus: lists(['OV_ACTIVE'], statuses),
    employeeTypes: lists(['OV_EMPS']),
  }),
  ODPR13: submissionRule('one', { ...days(), ...perPerson }),
  RETPD: submissionRule('several', { ...daysOfPayrolls(1), ...laidOut }),

  SGLDAY: submissionRule('one', {
    startDateMs: dayWithin(10, 1),
    endDateMs: dayWithin(10, 1),
    dateType: one('CHECK'),
  }),
  RNGRPT: submissionRule('several', { ...days(), ...laidOut }),
  CMPRPT: submissionRule('one'),

  AUDITR: submissionRule(
    'several',
    {
      ...days(),
      auditSection: some('OV_EMP', 'OV_COMP'),
      companyDataGroups: someOrNone(
        'OV_PROLL_OVR_IMP',
        'OV_COMP_CONT_ADD',
        'OV_COMP_WTHLD_TAX',
        'OV_AGNCY_VEND',
        'OV_GL_COA',
      ),
      employeeDataGroups: someOrNone(
        ...[
          'OV_CSTM_FLDS',
          'OV_DIR_DEP',
          'OV_EEIC_STATIC',
          'OV_EEIC_PAY_RATES_SAL',
          'OV_EE_TAX_SETUP',
        ],
        ...['OV_EE_EMP_DATA', 'OV_EE_WC_DATA', 'OV_EE_EARN_DED', 'OV_LAB_DIST_JC'],
      ),
      changesMadeBy: some('OV_BY_VNDL', 'OV_BY_EXT_USR'),
      maskBankAccount: maskOrNone,
      sortWithinCompany: one('OV_DATA_GRP_MOD_DT', 'OV_CHGS_MADE_BY'),
      employeeIdentifier: identifier,
      sortWithinEmployees: one('OV_EMP_NM', 'OV_EMP_ID', 'OV_CLK_ID'),
      groupBy: lists([], ['OV_GRP_ORG_STRUCT']),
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
      ...days(50, 1, ledgerPeriods),
      organizeTransactions: one(...Object.values(ledgerGroupings)),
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
      reportTotals: lists(['EMPLOYEE', 'DETAIL'], ['EMPLOYEE', 'SUMMARY'], ['COMPANY']),
      eachPayrollProcessed: detailsOrTotals,
      earningsWithSameDescriptionAndRate: detailsOrTotals,
      groupBy: {
        isRight: (value) =>
          isEqual(value, []) ||
          (isSome(value, ['OV_BY_ORG', 'OV_ERN_SEC', 'OV_ALL_OTHR_SEC']) &&
            value[0] === 'OV_BY_ORG'),
      },
      maskBankAccount: maskOrNone,
      boldAmount: one('OV_CHK_AMT', 'OV_NET_PAY_AMT'),
      netPayAmountForManualChecks: flag,
      checkNumberForNegotiableChecks: flag,
      useCustomColumnHeadings: flag,
      ...Object.fromEntries(columns.map((name) => [name, chosen(name, 0)])),
    },
    (submission) =>
      submission['useCustomColumnHeadings']
        ? undefined
        : columns.find((name) => (submission[name] as readonly string[]).length > 0),
  ),
  JOBCST: submissionRule('one', {
    ...days(),
    jobs: chosen('jobs'),
    additionalSubtotaling: one('OV_NONE', 'OV_SEG_1', 'OV_SEG_12', 'OV_SEG_123'),
    reportDetailsTotals: detailsOrTotals,
    hoursDetailsTotals: detailsOrTotals,
  }),
  LABDST: submissionRule('one', {
    ...days(),
    assignments: chosen('assignments'),
    locations: chosen('locations'),
    positions: chosen('positions'),
    orgUnits: chosen('orgUnits'),
    sortBy: one('OV_EMP_NM', 'OV_EMP_IDFR', 'OV_EMP_SSN'),
  }),
  AGYPAY: submissionRule('one', {
    ...days(),
    agencies: chosen('agencies'),
    vendors: chosen('vendors', 0),
    earningsAndDeductions: chosen('earningsAndDeductions', 0),
    sortBy: one('OV_EMP_NM', 'OV_EMP_SSN'),
  }),
  WCPREM: submissionRule('one', {
    ...days(),
    policies: chosen('policies', 0),
    states: chosen('states', 0),
    employeeTypes: someOrNone('OV_EMPS', 'OV_ICS'),
    employeeAddress: flag,
    employeeAnnualWage: flag,
    ...file,
  }),
};

const always = ['renditionId', 'reportName', 'clients'];

/** Returns the name of the first invalid field of a submission, or `undefined`. */
export function faultyFieldIn(
  submission: ReportSubmission,
  offer: ValidationBasis,
): string | undefined {
  const { companies, options, fault } = runRequestRulesByReport[submission.renditionId]!;
  const { clients, reportName } = submission;
  const [unknown] = without(Object.keys(submission), ...always, ...Object.keys(options));
  if (unknown) return unknown;
  if (typeof reportName !== 'string') return 'reportName';
  const caids = Array.isArray(clients) ? clients.map((client) => client?.caid) : [];
  const isKnown = isSome(
    caids,
    offer.inputs.clients.map(({ caid }) => caid),
  );
  if (!isKnown || caids.length === 0 || (companies === 'one' && caids.length > 1)) return 'clients';
  const wrong = Object.entries(options).find(([name, { isRight, isOptional }]) => {
    const value = submission[name];
    return value === undefined ? !isOptional : !isRight(value, offer);
  });
  if (wrong) return wrong[0];
  if ('dateRangeType' in options && isBackwards(submission)) return 'endDateMs';
  return fault?.(submission, offer);
}
