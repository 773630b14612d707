import { ledgerGroupings } from '../data/codes';
import type { ReportArtifact } from '../data/records';
import type { ControlName } from './controls';

/** Stands for all entries of the list, or for all check boxes. */
export const allOfThem = Symbol('all of them');

interface Dates {
  /** With `check`, users can select by the end of pay periods instead of check dates. */
  kind: 'range' | 'check' | 'day' | 'ledger';
  /** The `dateType` that is sent, unless the user selects the end of pay periods. */
  type?: string;
  /** The `dateRangeType` with which the form begins. */
  period?: string;
  /** The first day that can be selected, in years before today. Missing if there is no limit. */
  yearsBack?: number;
  yearsAhead?: number;
  mostYears?: number;
  isOptional?: true;
  /**
   * For a report about a single day. `today` sends today as the last day until the user chooses a
   * day. Otherwise no last day is sent until then.
   */
  end?: 'today';
}

export type OptionOf = readonly [initial: unknown, control?: ControlName];

/** The fields that a report has in addition to its name. */
export interface OptionForm {
  /**
   * With `alike`, the user can select several companies. Either all of them belong to groups, or
   * none.
   */
  companies: 'one' | 'several' | 'alike';
  dates?: Dates;
  /**
   * Each option with its initial value and its form field. Options without a field are sent with
   * their initial value.
   */
  options?: Readonly<Record<string, OptionOf>>;
  /** True if the lists of choices depend on the selected companies. */
  dependsOnCompanies?: true;
}

const fifty = { yearsBack: 50, yearsAhead: 1 };
const range = { kind: 'range', type: 'RANGE', period: 'OV_TODAY', ...fifty } as const;
const asked = ['XLSX', 'outputFormat'] as const;
const layoutId = [undefined, 'layout'] as const;
const subtitle = ['', 'subtitle'] as const;
const masked = {
  maskSsn: ['OV_MASK', 'maskSsn'],
  employeeIdentifier: ['OV_EMP_ID', 'employeeIdentifier'],
} as const;
const ordered = {
  sortBy: ['OV_EMP_NM', 'sortByIdentifier'],
  groupBy: [['OV_BY_ORG_LVL'], 'groupByUnits'],
} as const;
const all = <const Name extends ControlName>(name: Name) => [allOfThem, name] as const;

/** The forms by the rendition that runs. */
export const optionForms: Readonly<Record<string, OptionForm>> = {
  GLAD: { companies: 'several', options: { subtitle } },
  '401SOC': { companies: 'one', dates: range },
  CDFTC: { companies: 'one', options: { outputFormat: asked, layoutId } },
  CEDDTC: { companies: 'one', options: { outputFormat: asked } },
  EMPDCF: {
    companies: 'several',
    dependsOnCompanies: true,
    options: {
      employees: all('employees'),
      employeeStatus: [['OV_ACTIVE'], 'employeeStatus'],
      outputFormat: ['XLSX'],
      layoutId,
    },
  },
  EMPDTC: { companies: 'one', options: { outputFormat: ['XLSX'], layoutId } },
  ESRALD: {
    companies: 'one',
    dates: range,
    options: {
      calculationType: ['payPeriodEndDate', 'calculationType'],
      includeChildCompanies: [false, 'includeChildCompanies'],
    },
  },
  HRHNBD: { companies: 'one' },
  HREEDD: {
    companies: 'one',
    dates: { kind: 'day', type: 'RANGE', yearsBack: 10, yearsAhead: 10 },
  },
  HRFEED: {
    companies: 'one',
    dates: { ...range, period: 'OV_CUR_YR' },
    options: { includeDetail: [false, 'includeDetail'] },
  },
  HRSFZG: { companies: 'one', options: { planYear: ['current', 'planYear'] } },
  ODESRT: {
    companies: 'several',
    dates: { ...range, yearsBack: 10 },
    options: { outputFormat: ['XLSX'], layoutId },
  },
  ODGPPS: { companies: 'several', dates: range, options: { subtitle } },
  ODNTPD: {
    companies: 'one',
    dates: { kind: 'check', type: 'OV_CHK_DT', period: 'OV_TODAY', yearsBack: 50 },
    options: {
      ...masked,
      employeeStatus: [['OV_ACTIVE'], 'activeOnly'],
      ...ordered,
      employeeTypes: [['OV_EMPS']],
    },
  },
  ODPR13: { companies: 'one', dates: range, options: { ...masked, ...ordered } },
  RETPD: {
    companies: 'several',
    dates: { kind: 'check', type: 'CHECK', period: 'OV_TODAY', ...fifty, isOptional: true },
    options: { outputFormat: ['XLSX'], layoutId },
  },

  // The next three fit any report that only needs these fields.
  SGLDAY: {
    companies: 'one',
    dates: { kind: 'day', type: 'CHECK', yearsBack: 10, yearsAhead: 1, end: 'today' },
  },
  RNGRPT: { companies: 'several', dates: range, options: { outputFormat: asked, layoutId } },
  CMPRPT: { companies: 'one' },

  AUDITR: {
    companies: 'alike',
    dates: range,
    options: {
      auditSection: [['OV_EMP'], 'auditSection'],
      companyDataGroups: all('companyDataGroups'),
      employeeDataGroups: all('employeeDataGroups'),
      changesMadeBy: [['OV_BY_VNDL', 'OV_BY_EXT_USR'], 'changesMadeBy'],
      maskBankAccount: ['OV_MASK', 'maskBankAccount'],
      sortWithinCompany: ['OV_DATA_GRP_MOD_DT', 'sortWithinCompany'],
      employeeIdentifier: ['OV_EMP_ID', 'auditIdentifier'],
      sortWithinEmployees: ['OV_EMP_NM', 'sortWithinEmployees'],
      groupBy: [[], 'groupByStructure'],
      maskSsn: ['OV_MASK', 'maskOrSuppressSsn'],
      subtitle,
    },
  },
  GLJSOD: {
    companies: 'one',
    dates: { kind: 'ledger', type: 'RANGE', period: 'CURRENT_MONTH', ...fifty, mostYears: 2 },
    options: {
      organizeTransactions: [ledgerGroupings.account, 'organizeTransactions'],
      includeEeName: [false, 'includeEeName'],
    },
  },
  PAYSUM: {
    companies: 'several',
    dates: range,
    options: {
      reportTotals: [['EMPLOYEE', 'DETAIL'], 'reportTotals'],
      eachPayrollProcessed: ['showDetails', 'eachPayrollProcessed'],
      earningsWithSameDescriptionAndRate: ['showDetails', 'earningsWithSameDescriptionAndRate'],
      groupBy: [['OV_BY_ORG', 'OV_ERN_SEC'], 'groupBySections'],
      maskBankAccount: ['OV_MASK', 'maskBankAccount'],
      boldAmount: ['OV_CHK_AMT', 'boldAmount'],
      netPayAmountForManualChecks: [true, 'netPayAmountForManualChecks'],
      checkNumberForNegotiableChecks: [false, 'checkNumberForNegotiableChecks'],
      useCustomColumnHeadings: [false, 'useCustomColumnHeadings'],
      hoursColumns: [[], 'hoursColumns'],
      earningsColumns: [[], 'earningsColumns'],
      otherItemsColumns: [[], 'otherItemsColumns'],
      reimbursementsColumns: [[], 'reimbursementsColumns'],
      employeeDeductionsColumns: [[], 'employeeDeductionsColumns'],
    },
  },
  JOBCST: {
    companies: 'one',
    dependsOnCompanies: true,
    dates: range,
    options: {
      jobs: all('jobs'),
      additionalSubtotaling: ['OV_NONE', 'additionalSubtotaling'],
      reportDetailsTotals: ['showDetails', 'reportDetailsTotals'],
      hoursDetailsTotals: ['showDetails', 'hoursDetailsTotals'],
    },
  },
  LABDST: {
    companies: 'one',
    dependsOnCompanies: true,
    dates: range,
    options: {
      assignments: all('assignments'),
      locations: all('locations'),
      positions: all('positions'),
      orgUnits: all('orgUnits'),
      sortBy: ['OV_EMP_NM', 'sortByAny'],
    },
  },
  AGYPAY: {
    companies: 'one',
    dependsOnCompanies: true,
    dates: range,
    options: {
      agencies: all('agencies'),
      vendors: [[], 'vendors'],
      earningsAndDeductions: [[], 'earningsAndDeductions'],
      sortBy: ['OV_EMP_NM', 'sortBySsn'],
    },
  },
  WCPREM: {
    companies: 'one',
    dependsOnCompanies: true,
    dates: range,
    options: {
      policies: [[], 'policies'],
      states: [[], 'states'],
      employeeTypes: [['OV_EMPS', 'OV_ICS'], 'employeeTypes'],
      employeeAddress: [false, 'employeeAddress'],
      employeeAnnualWage: [false, 'employeeAnnualWage'],
      outputFormat: asked,
    },
  },
};

/** Returns the rendition in which a report runs with options, or `undefined` if it has none. */
export const renditionOf = ({
  renditionIds,
}: Pick<ReportArtifact, 'renditionIds'>): string | undefined =>
  renditionIds.find((id) => Object.hasOwn(optionForms, id));
export const hasForm = (report: Pick<ReportArtifact, 'renditionIds'>): boolean =>
  renditionOf(report) !== undefined;

/** The report `GLAD` has its own request, which doesn't store the options. */
export const gladRenditionId = 'GLAD';
/** True if a set can store options for this report. */
export const canHavePresets = (report: Pick<ReportArtifact, 'renditionIds'>): boolean =>
  hasForm(report) && renditionOf(report) !== gladRenditionId;
