import { fileTypes, ledgerGroupings } from '../data/codes';
import type { ReportClient, ReportInputs } from '../data/records';
import type { Key } from './texts/en';

type ListOf<T> = {
  [Name in keyof T]-?: NonNullable<T[Name]> extends readonly { id: string }[] ? Name : never;
}[keyof T];
type ListName = Exclude<
  ListOf<Pick<ReportInputs, keyof ReportInputs & keyof KnownInputs>>,
  'clients'
>;
type KnownInputs = {
  [Name in keyof ReportInputs as string extends Name ? never : Name]: ReportInputs[Name];
};

export interface ChosenOptions {
  clients: readonly ReportClient[];
  [option: string]: unknown;
}

interface SharedProperties {
  text: Key;
  hint?: Key;
  /**
   * Disables the option while `when` returns true. In the meantime `sentInstead` is sent, or the
   * chosen value if it is missing.
   */
  disabled?: { when(chosen: ChosenOptions): boolean; sentInstead?: unknown };
  /** Returns true if the option is visible. Missing if it always is. */
  isShown?(chosen: ChosenOptions): boolean;
}
type Values = readonly (readonly [value: unknown, text: Key | (string & {})])[];
/** The type of form field for an option. The values are sent unchanged. */
export type Control = SharedProperties &
  (
    | { kind: 'radios'; values: Values }
    | { kind: 'menu'; values: Values }
    /**
     * `parent` is a value that has to be checked first. If `isRequired` is set, the report can't run
     * while nothing is checked.
     */
    | {
        kind: 'checks';
        values: readonly (readonly [value: string, text: Key, parent?: string])[];
        isRequired?: true;
      }
    | { kind: 'flag'; on: unknown; off: unknown }
    | { kind: 'text'; maxLength: number }
    | { kind: 'layout' }
    /** If all entries are selected, the value is `allEntriesId`. */
    | { kind: 'list'; of: ListName; isRequired?: true }
  );

const details = [
  ['showDetails', 'reports.options.details'],
  ['showTotals', 'reports.options.totals'],
] as const;
const masks = [
  ['OV_MASK', 'reports.options.mask.on'],
  ['OV_UNMASK', 'reports.options.mask.off'],
] as const;
const maskOrNone = [...masks, ['OV_SUPPRESS', 'reports.options.mask.none']] as const;
const byName = ['OV_EMP_NM', 'reports.options.sort.name'] as const;
const byIdentifier = ['OV_EMP_IDFR', 'reports.options.sort.identifier'] as const;
const bySsn = ['OV_EMP_SSN', 'reports.options.sort.ssn'] as const;

const unlessAudited = (section: string) => ({
  when: ({ clients, auditSection }: ChosenOptions) =>
    clients.some(({ relationType }) => relationType === 'PARENT') ||
    !(auditSection as string[]).includes(section),
});
const withoutSection = (section: string) => ({
  when: ({ auditSection }: ChosenOptions) => !(auditSection as string[]).includes(section),
});
const unlessCompanyAudited = unlessAudited('OV_COMP');
const unlessPeopleAudited = unlessAudited('OV_EMP');
const columnList = (of: ListName, text: Key): Control => ({
  kind: 'list',
  of,
  text,
  isShown: ({ useCustomColumnHeadings }) => useCustomColumnHeadings === true,
});

/**
 * The form fields for options. Some options, such as `sortBy`, have different fields in different
 * reports.
 */
export const controls = {
  outputFormat: {
    kind: 'radios',
    text: 'reports.options.format',
    values: fileTypes.map((type) => [type, type]),
  },
  layout: { kind: 'layout', text: 'reports.options.layout' },
  subtitle: { kind: 'text', text: 'reports.options.subtitle', maxLength: 100 },
  employees: {
    kind: 'list',
    of: 'employees',
    text: 'reports.options.employees',
    isRequired: true,
  },
  employeeStatus: {
    kind: 'checks',
    text: 'reports.options.status',
    isRequired: true,
    values: [
      ['OV_ACTIVE', 'reports.options.status.active'],
      ['OV_INACTIVE', 'reports.options.status.inactive'],
      ['OV_TERM', 'reports.options.status.terminated'],
    ],
  },
  activeOnly: {
    kind: 'flag',
    text: 'reports.options.activeOnly',
    on: ['OV_ACTIVE'],
    off: ['OV_ACTIVE', 'OV_INACTIVE', 'OV_TERM'],
  },
  employeeTypes: {
    kind: 'checks',
    text: 'reports.options.types',
    isRequired: true,
    values: [
      ['OV_EMPS', 'reports.options.types.employees'],
      ['OV_ICS', 'reports.options.types.contractors'],
    ],
  },
  calculationType: {
    kind: 'radios',
    text: 'reports.options.calculation',
    hint: 'reports.options.calculation.hint',
    values: [
      ['payPeriodEndDate', 'reports.options.calculation.end'],
      ['percentAllocation', 'reports.options.calculation.percent'],
      ['fullYear', 'reports.options.calculation.year'],
    ],
  },
  includeChildCompanies: {
    kind: 'flag',
    text: 'reports.options.children',
    on: true,
    off: false,
    disabled: { when: ({ clients }) => clients[0]?.relationType !== 'PARENT', sentInstead: false },
  },
  includeDetail: {
    kind: 'radios',
    text: 'reports.options.detail',
    values: [
      [false, 'reports.options.detail.summary'],
      [true, 'reports.options.detail.detail'],
    ],
  },
  planYear: {
    kind: 'radios',
    text: 'reports.options.planYear',
    values: [
      ['current', 'reports.options.planYear.current'],
      ['previous', 'reports.options.planYear.previous'],
    ],
  },
  maskSsn: { kind: 'radios', text: 'reports.options.ssn', values: masks },
  maskOrSuppressSsn: {
    kind: 'radios',
    text: 'reports.options.ssn',
    values: maskOrNone,
    disabled: unlessPeopleAudited,
  },
  maskBankAccount: { kind: 'radios', text: 'reports.options.bankAccount', values: maskOrNone },
  employeeIdentifier: {
    kind: 'radios',
    text: 'reports.options.identifier',
    values: [
      ['OV_EMP_ID', 'reports.options.identifier.employee'],
      ['OV_CLK_ID', 'reports.options.identifier.clock'],
    ],
  },
  sortByIdentifier: {
    kind: 'radios',
    text: 'reports.options.sort',
    values: [byName, byIdentifier],
  },
  sortBySsn: { kind: 'radios', text: 'reports.options.sort', values: [byName, bySsn] },
  sortByAny: {
    kind: 'radios',
    text: 'reports.options.sort',
    values: [byName, byIdentifier, bySsn],
  },
  groupByUnits: {
    kind: 'checks',
    text: 'reports.options.group',
    values: [
      ['OV_BY_ORG_LVL', 'reports.options.group.level'],
      ['OV_INC_TTLS', 'reports.options.group.totals', 'OV_BY_ORG_LVL'],
    ],
  },

  // The following fields belong to reports that companies seldom run.
  auditSection: {
    kind: 'checks',
    text: 'reports.options.audit',
    isRequired: true,
    values: [
      ['OV_EMP', 'reports.options.audit.people'],
      ['OV_COMP', 'reports.options.audit.company'],
    ],
  },
  companyDataGroups: {
    kind: 'checks',
    text: 'reports.options.companyData',
    isRequired: true,
    disabled: withoutSection('OV_COMP'),
    values: [
      ['OV_PROLL_OVR_IMP', 'reports.options.companyData.overrides'],
      ['OV_COMP_CONT_ADD', 'reports.options.companyData.contacts'],
      ['OV_COMP_WTHLD_TAX', 'reports.options.companyData.taxes'],
      ['OV_AGNCY_VEND', 'reports.options.companyData.agencies'],
      ['OV_GL_COA', 'reports.options.companyData.ledger'],
    ],
  },
  employeeDataGroups: {
    kind: 'checks',
    text: 'reports.options.peopleData',
    isRequired: true,
    disabled: withoutSection('OV_EMP'),
    values: [
      ['OV_CSTM_FLDS', 'reports.options.peopleData.custom'],
      ['OV_DIR_DEP', 'reports.options.peopleData.deposit'],
      ['OV_EEIC_STATIC', 'reports.options.peopleData.personal'],
      ['OV_EEIC_PAY_RATES_SAL', 'reports.options.peopleData.pay'],
      ['OV_EE_TAX_SETUP', 'reports.options.peopleData.taxes'],
      ['OV_EE_EMP_DATA', 'reports.options.peopleData.employment'],
      ['OV_EE_WC_DATA', 'reports.options.peopleData.workersComp'],
      ['OV_EE_EARN_DED', 'reports.options.peopleData.earnings'],
      ['OV_LAB_DIST_JC', 'reports.options.peopleData.labor'],
    ],
  },
  changesMadeBy: {
    kind: 'checks',
    text: 'reports.options.changes',
    isRequired: true,
    values: [
      ['OV_BY_VNDL', 'reports.options.changes.firm'],
      ['OV_BY_EXT_USR', 'reports.options.changes.others'],
    ],
  },
  sortWithinCompany: {
    kind: 'radios',
    text: 'reports.options.companySort',
    disabled: unlessCompanyAudited,
    values: [
      ['OV_DATA_GRP_MOD_DT', 'reports.options.companySort.data'],
      ['OV_CHGS_MADE_BY', 'reports.options.companySort.who'],
    ],
  },
  auditIdentifier: {
    kind: 'radios',
    text: 'reports.options.identifier',
    disabled: unlessPeopleAudited,
    values: [
      ['OV_EMP_ID', 'reports.options.identifier.employee'],
      ['OV_CLK_ID', 'reports.options.identifier.clock'],
    ],
  },
  sortWithinEmployees: {
    kind: 'radios',
    text: 'reports.options.peopleSort',
    disabled: unlessPeopleAudited,
    values: [
      ['OV_EMP_NM', 'reports.options.sort.name'],
      ['OV_EMP_ID', 'reports.options.identifier.employee'],
      ['OV_CLK_ID', 'reports.options.companySort.who'],
    ],
  },
  groupByStructure: {
    kind: 'flag',
    text: 'reports.options.structure',
    on: ['OV_GRP_ORG_STRUCT'],
    off: [],
    disabled: unlessPeopleAudited,
  },
  organizeTransactions: {
    kind: 'radios',
    text: 'reports.options.ledger',
    values: [
      [ledgerGroupings.account, 'reports.options.ledger.account'],
      [ledgerGroupings.custom, 'reports.options.ledger.custom'],
      [ledgerGroupings.check, 'reports.options.ledger.check'],
    ],
  },
  includeEeName: {
    kind: 'flag',
    text: 'reports.options.ledger.names',
    on: true,
    off: false,
    disabled: {
      when: ({ organizeTransactions }) => organizeTransactions === ledgerGroupings.account,
      sentInstead: false,
    },
  },
  reportTotals: {
    kind: 'radios',
    text: 'reports.options.reportTotals',
    values: [
      [['EMPLOYEE', 'DETAIL'], 'reports.options.details'],
      [['EMPLOYEE', 'SUMMARY'], 'reports.options.reportTotals.people'],
      [['COMPANY'], 'reports.options.reportTotals.company'],
    ],
  },
  eachPayrollProcessed: { kind: 'radios', text: 'reports.options.eachPayroll', values: details },
  earningsWithSameDescriptionAndRate: {
    kind: 'radios',
    text: 'reports.options.sameEarnings',
    values: details,
  },
  reportDetailsTotals: { kind: 'radios', text: 'reports.options.shown', values: details },
  hoursDetailsTotals: { kind: 'radios', text: 'reports.options.hours', values: details },
  groupBySections: {
    kind: 'checks',
    text: 'reports.options.group',
    values: [
      ['OV_BY_ORG', 'reports.options.group.units'],
      ['OV_ERN_SEC', 'reports.options.group.earnings', 'OV_BY_ORG'],
      ['OV_ALL_OTHR_SEC', 'reports.options.group.others', 'OV_BY_ORG'],
    ],
  },
  boldAmount: {
    kind: 'radios',
    text: 'reports.options.bold',
    values: [
      ['OV_CHK_AMT', 'reports.options.bold.check'],
      ['OV_NET_PAY_AMT', 'reports.options.bold.net'],
    ],
  },
  netPayAmountForManualChecks: {
    kind: 'flag',
    text: 'reports.options.manualChecks',
    on: true,
    off: false,
  },
  checkNumberForNegotiableChecks: {
    kind: 'flag',
    text: 'reports.options.checkNumbers',
    on: true,
    off: false,
  },
  useCustomColumnHeadings: {
    kind: 'radios',
    text: 'reports.options.columns',
    values: [
      [false, 'reports.options.columns.usual'],
      [true, 'reports.options.columns.own'],
    ],
  },
  hoursColumns: columnList('hoursColumns', 'reports.options.columns.hours'),
  earningsColumns: columnList('earningsColumns', 'reports.options.columns.earnings'),
  otherItemsColumns: columnList('otherItemsColumns', 'reports.options.columns.others'),
  reimbursementsColumns: columnList(
    'reimbursementsColumns',
    'reports.options.columns.reimbursements',
  ),
  employeeDeductionsColumns: columnList(
    'employeeDeductionsColumns',
    'reports.options.columns.deductions',
  ),
  additionalSubtotaling: {
    kind: 'menu',
    text: 'reports.options.subtotals',
    values: [
      ['OV_NONE', 'reports.options.subtotals.none'],
      ['OV_SEG_1', 'reports.options.subtotals.one'],
      ['OV_SEG_12', 'reports.options.subtotals.two'],
      ['OV_SEG_123', 'reports.options.subtotals.three'],
    ],
  },
  jobs: { kind: 'list', of: 'jobs', text: 'reports.options.jobs', isRequired: true },
  positions: { kind: 'list', of: 'positions', text: 'reports.options.positions', isRequired: true },
  assignments: {
    kind: 'list',
    of: 'assignments',
    text: 'reports.options.assignments',
    isRequired: true,
  },
  locations: { kind: 'list', of: 'locations', text: 'reports.options.locations', isRequired: true },
  orgUnits: { kind: 'list', of: 'orgUnits', text: 'reports.options.units', isRequired: true },
  agencies: { kind: 'list', of: 'agencies', text: 'reports.options.agencies' },
  vendors: { kind: 'list', of: 'vendors', text: 'reports.options.vendors' },
  earningsAndDeductions: {
    kind: 'list',
    of: 'earningsAndDeductions',
    text: 'reports.options.items',
  },
  policies: { kind: 'list', of: 'policies', text: 'reports.options.policies' },
  states: { kind: 'list', of: 'states', text: 'reports.options.states' },
  employeeAddress: { kind: 'flag', text: 'reports.options.addresses', on: true, off: false },
  employeeAnnualWage: { kind: 'flag', text: 'reports.options.wages', on: true, off: false },
} as const satisfies Record<string, Control>;
export type ControlName = keyof typeof controls;
