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
  maxYears?: number;
  isOptional?: true;
  /**
   * For a report about a single day. `today` sends today as the last day until the user chooses a
   * day. Otherwise no last day is sent until then.
   */
  end?: 'today';
}

export interface FormOption {
  initial: unknown;
  /** The form field. Without one, the initial value is sent. */
  control?: ControlName;
}

/** The fields that a report has in addition to its name. */
export interface OptionForm {
  /**
   * With `alike`, the user can select several companies. Either all of them belong to groups, or
   * none.
   */
  companies: 'one' | 'several' | 'alike';
  dates?: Dates;
  options?: Readonly<Record<string, FormOption>>;
  /** True if the lists of choices depend on the selected companies. */
  dependsOnCompanies?: true;
}

const fiftyYears = { yearsBack: 50, yearsAhead: 1 };
const range = { kind: 'range', type: 'RANGE', period: 'OV_TODAY', ...fiftyYears } as const;
const outputFormat = { initial: 'XLSX', control: 'outputFormat' } as const;
const layoutId = { initial: undefined, control: 'layout' } as const;
const subtitle = { initial: '', control: 'subtitle' } as const;
const identification = {
  maskSsn: { initial: 'OV_MASK', control: 'maskSsn' },
  employeeIdentifier: { initial: 'OV_EMP_ID', control: 'employeeIdentifier' },
} as const;
const sorting = {
  sortBy: { initial: 'OV_EMP_NM', control: 'sortByIdentifier' },
  groupBy: { initial: ['OV_BY_ORG_LVL'], control: 'groupByUnits' },
} as const;
const allOf = (control: ControlName): FormOption => ({ initial: allOfThem, control });

/** The forms by the rendition that runs. */
export const optionForms: Readonly<Record<string, OptionForm>> = {
  GLAD: { companies: 'several', options: { subtitle } },
  '401SOC': { companies: 'one', dates: range },
  CDFTC: { companies: 'one', options: { outputFormat, layoutId } },
  CEDDTC: { companies: 'one', options: { outputFormat } },
  EMPDCF: {
    companies: 'several',
    dependsOnCompanies: true,
    options: {
      employees: allOf('employees'),
      employeeStatus: { initial: ['OV_ACTIVE'], control: 'employeeStatus' },
      outputFormat: { initial: 'XLSX' },
      layoutId,
    },
  },
  EMPDTC: { companies: 'one', options: { outputFormat: { initial: 'XLSX' }, layoutId } },
  ESRALD: {
    companies: 'one',
    dates: range,
    options: {
      calculationType: { initial: 'payPeriodEndDate', control: 'calculationType' },
      includeChildCompanies: { initial: false, control: 'includeChildCompanies' },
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
    options: { includeDetail: { initial: false, control: 'includeDetail' } },
  },
  HRSFZG: { companies: 'one', options: { planYear: { initial: 'current', control: 'planYear' } } },
  ODESRT: {
    companies: 'several',
    dates: { ...range, yearsBack: 10 },
    options: { outputFormat: { initial: 'XLSX' }, layoutId },
  },
  ODGPPS: { companies: 'several', dates: range, options: { subtitle } },
  ODNTPD: {
    companies: 'one',
    dates: { kind: 'check', type: 'OV_CHK_DT', period: 'OV_TODAY', yearsBack: 50 },
    options: {
      ...identification,
      employeeStatus: { initial: ['OV_ACTIVE'], control: 'activeOnly' },
      ...sorting,
      employeeTypes: { initial: ['OV_EMPS'] },
    },
  },
  ODPR13: { companies: 'one', dates: range, options: { ...identification, ...sorting } },
  RETPD: {
    companies: 'several',
    dates: { kind: 'check', type: 'CHECK', period: 'OV_TODAY', ...fiftyYears, isOptional: true },
    options: { outputFormat: { initial: 'XLSX' }, layoutId },
  },

  // The next three fit any report that only needs these fields.
  SGLDAY: {
    companies: 'one',
    dates: { kind: 'day', type: 'CHECK', yearsBack: 10, yearsAhead: 1, end: 'today' },
  },
  RNGRPT: { companies: 'several', dates: range, options: { outputFormat, layoutId } },
  CMPRPT: { companies: 'one' },

  AUDITR: {
    companies: 'alike',
    dates: range,
    options: {
      auditSection: { initial: ['OV_EMP'], control: 'auditSection' },
      companyDataGroups: allOf('companyDataGroups'),
      employeeDataGroups: allOf('employeeDataGroups'),
      changesMadeBy: { initial: ['OV_BY_VNDL', 'OV_BY_EXT_USR'], control: 'changesMadeBy' },
      maskBankAccount: { initial: 'OV_MASK', control: 'maskBankAccount' },
      sortWithinCompany: { initial: 'OV_DATA_GRP_MOD_DT', control: 'sortWithinCompany' },
      employeeIdentifier: { initial: 'OV_EMP_ID', control: 'auditIdentifier' },
      sortWithinEmployees: { initial: 'OV_EMP_NM', control: 'sortWithinEmployees' },
      groupBy: { initial: [], control: 'groupByStructure' },
      maskSsn: { initial: 'OV_MASK', control: 'maskOrSuppressSsn' },
      subtitle,
    },
  },
  GLJSOD: {
    companies: 'one',
    dates: { kind: 'ledger', type: 'RANGE', period: 'CURRENT_MONTH', ...fiftyYears, maxYears: 2 },
    options: {
      organizeTransactions: { initial: ledgerGroupings.account, control: 'organizeTransactions' },
      includeEeName: { initial: false, control: 'includeEeName' },
    },
  },
  PAYSUM: {
    companies: 'several',
    dates: range,
    options: {
      reportTotals: { initial: ['EMPLOYEE', 'DETAIL'], control: 'reportTotals' },
      eachPayrollProcessed: { initial: 'showDetails', control: 'eachPayrollProcessed' },
      earningsWithSameDescriptionAndRate: {
        initial: 'showDetails',
        control: 'earningsWithSameDescriptionAndRate',
      },
      groupBy: { initial: ['OV_BY_ORG', 'OV_ERN_SEC'], control: 'groupBySections' },
      maskBankAccount: { initial: 'OV_MASK', control: 'maskBankAccount' },
      boldAmount: { initial: 'OV_CHK_AMT', control: 'boldAmount' },
      netPayAmountForManualChecks: { initial: true, control: 'netPayAmountForManualChecks' },
      checkNumberForNegotiableChecks: { initial: false, control: 'checkNumberForNegotiableChecks' },
      useCustomColumnHeadings: { initial: false, control: 'useCustomColumnHeadings' },
      hoursColumns: { initial: [], control: 'hoursColumns' },
      earningsColumns: { initial: [], control: 'earningsColumns' },
      otherItemsColumns: { initial: [], control: 'otherItemsColumns' },
      reimbursementsColumns: { initial: [], control: 'reimbursementsColumns' },
      employeeDeductionsColumns: { initial: [], control: 'employeeDeductionsColumns' },
    },
  },
  JOBCST: {
    companies: 'one',
    dependsOnCompanies: true,
    dates: range,
    options: {
      jobs: allOf('jobs'),
      additionalSubtotaling: { initial: 'OV_NONE', control: 'additionalSubtotaling' },
      reportDetailsTotals: { initial: 'showDetails', control: 'reportDetailsTotals' },
      hoursDetailsTotals: { initial: 'showDetails', control: 'hoursDetailsTotals' },
    },
  },
  LABDST: {
    companies: 'one',
    dependsOnCompanies: true,
    dates: range,
    options: {
      assignments: allOf('assignments'),
      locations: allOf('locations'),
      positions: allOf('positions'),
      orgUnits: allOf('orgUnits'),
      sortBy: { initial: 'OV_EMP_NM', control: 'sortByAny' },
    },
  },
  AGYPAY: {
    companies: 'one',
    dependsOnCompanies: true,
    dates: range,
    options: {
      agencies: allOf('agencies'),
      vendors: { initial: [], control: 'vendors' },
      earningsAndDeductions: { initial: [], control: 'earningsAndDeductions' },
      sortBy: { initial: 'OV_EMP_NM', control: 'sortBySsn' },
    },
  },
  WCPREM: {
    companies: 'one',
    dependsOnCompanies: true,
    dates: range,
    options: {
      policies: { initial: [], control: 'policies' },
      states: { initial: [], control: 'states' },
      employeeTypes: { initial: ['OV_EMPS', 'OV_ICS'], control: 'employeeTypes' },
      employeeAddress: { initial: false, control: 'employeeAddress' },
      employeeAnnualWage: { initial: false, control: 'employeeAnnualWage' },
      outputFormat,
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
