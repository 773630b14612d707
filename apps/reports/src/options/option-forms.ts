import { allEmployeesId, ledgerGroupings } from '../data/codes';
import type { ReportArtifact } from '../data/records';
import type { ControlName } from './controls';

/** Stands for every entry of the list that is asked for. */
export const allOfThem = Symbol('all of them');

interface Dates {
  /** `check`: the dates may also be those on which the periods end. */
  kind: 'range' | 'check' | 'day' | 'ledger';
  /** As `dateType`, unless somebody asks for the ends of periods. */
  type?: string;
  /** As `dateRangeType`. Its days are those that the form begins with. */
  period?: string;
  /** From today. Left out, there is no such limit. */
  yearsBack?: number;
  yearsAhead?: number;
  mostYears?: number;
  isOptional?: true;
  /** Of a single day: what goes as the last one. Left out, that day, once somebody has chosen it. */
  end?: 'today';
}

export type OptionOf = readonly [initial: unknown, control?: ControlName];

/** What a report asks for before it runs, beside its name. */
export interface OptionForm {
  /** `alike`: several, all of them in groups of companies or all outside any. */
  companies: 'one' | 'several' | 'alike';
  dates?: Dates;
  /** Each with what it begins with, and how it is asked. Without that it is sent all the same. */
  options?: Readonly<Record<string, OptionOf>>;
  /** What its lists offer depends on the companies. */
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

/** By the rendition that runs. */
export const optionForms: Readonly<Record<string, OptionForm>> = {
  GLAD: { companies: 'several', options: { subtitle } },
  '401SOC': { companies: 'one', dates: range },
  CDFTC: { companies: 'one', options: { outputFormat: asked, layoutId } },
  CEDDTC: { companies: 'one', options: { outputFormat: asked } },
  EMPDCF: {
    companies: 'several',
    dependsOnCompanies: true,
    options: {
      employees: [[allEmployeesId], 'employees'],
      employeeStatus: [['OV_ACTIVE'], 'employeeStatus'],
      outputFormat: ['XLSX'],
      layoutId,
    },
  },
  EMPDTC: { companies: 'one', options: { outputFormat: ['XLSX'], layoutId } },
  ESRALD: {
    companies: 'one',
    dates: range,
    options: { calculationType: ['payPeriodEndDate', 'calculationType'], includeChildCompanies: [false, 'includeChildCompanies'] },
  },
  HRHNBD: { companies: 'one' },
  HREEDD: { companies: 'one', dates: { kind: 'day', type: 'RANGE', yearsBack: 10, yearsAhead: 10 } },
  HRFEED: { companies: 'one', dates: { ...range, period: 'OV_CUR_YR' }, options: { includeDetail: [false, 'includeDetail'] } },
  HRSFZG: { companies: 'one', options: { planYear: ['current', 'planYear'] } },
  ODESRT: { companies: 'several', dates: { ...range, yearsBack: 10 }, options: { outputFormat: ['XLSX'], layoutId } },
  ODGPPS: { companies: 'several', dates: range, options: { subtitle } },
  ODNTPD: {
    companies: 'one',
    dates: { kind: 'check', type: 'OV_CHK_DT', period: 'OV_TODAY', yearsBack: 50 },
    options: { ...masked, employeeStatus: [['OV_ACTIVE'], 'activeOnly'], ...ordered, employeeTypes: [['OV_EMPS']] },
  },
  ODPR13: { companies: 'one', dates: range, options: { ...masked, ...ordered } },
  RETPD: {
    companies: 'several',
    dates: { kind: 'check', type: 'CHECK', period: 'OV_TODAY', ...fifty, isOptional: true },
    options: { outputFormat: ['XLSX'], layoutId },
  },

  // For any report that asks for no more than these.
  SGLDAY: { companies: 'one', dates: { kind: 'day', type: 'CHECK', yearsBack: 10, yearsAhead: 1, end: 'today' } },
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
    options: { organizeTransactions: [ledgerGroupings.account, 'organizeTransactions'], includeEeName: [false, 'includeEeName'] },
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

/** In which form a report runs with options; none for one that can’t. */
export const renditionOf = ({ renditionIds }: Pick<ReportArtifact, 'renditionIds'>): string | undefined =>
  renditionIds.find((id) => Object.hasOwn(optionForms, id));
export const hasForm = (report: Pick<ReportArtifact, 'renditionIds'>): boolean => renditionOf(report) !== undefined;

/** It runs by a call of its own, which keeps nothing. */
export const gladRenditionId = 'GLAD';
/** Whether a set can keep what it runs with. */
export const canHavePresets = (report: Pick<ReportArtifact, 'renditionIds'>): boolean =>
  hasForm(report) && renditionOf(report) !== gladRenditionId;
