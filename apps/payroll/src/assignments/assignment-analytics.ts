import { analytics } from '@vandrel/framework/analytics';
import type { SelectorEvent } from '@vandrel/framework/kit/progressive-selector';
import { pageFrame } from '@vandrel/framework/page-frame';
import { Tracker } from '@vandrel/framework/tracking';
import type { PayrollCheck } from '../model/payroll-check';
import { payrollDimensions } from '../services/payroll-analytics';
import type { AssignmentKind, AssignmentTarget } from './kinds';

const steps: Record<SelectorEvent, string> = {
  open: 'OPEN_LIST',
  search: 'SEARCH_LIST',
  more: 'LOAD_MORE',
  expand: 'EXPAND_LIST',
};
const selection = (label: string, more: object = {}) => ({
  action: 'EDIT_CHECK_SELECTIONS',
  label,
  ...more,
});

/**
 * Returns the event for opening the distribution of a check. With `kind`, the user chose it in a
 * list of the spreadsheet; without, they pressed a button in the check details.
 */
function distributionEvent(
  label: string,
  check: PayrollCheck,
  kind?: AssignmentKind,
  chosen = 'VIEW_DISTRIBUTION',
) {
  const worker = check.getWorker();
  const listSubject = kind === 'job' ? 'JOB' : 'LABOR_ASSIGNMENT_SPACE';
  return {
    action: 'EDIT_CHECKS_SELECTIONS',
    label,
    17: check.payee.workerPayType,
    area: 'QUICK_PAYROLL',
    where: kind ? 'DIMENSION32_GRIDVIEW' : 'PAYROLL_ENTRY_GRID_CHECK_DRAWER',
    control: kind ? 'SUBMENU_ITEM' : 'DIMENSION34_LINK',
    49: pageFrame.fullScreen ? 'FULL_SCREEN_MODE' : 'NORMAL_SCREEN_MODE',
    73: worker?.employmentStatusType?.name ?? 'Unknown',
    subject: kind ? listSubject : 'UNKNOWN_STATE',
    77: 'CA_WORKER_PK',
    114: check.checkType.value,
    status: check.isUIDirty() ? 'DIMENSION147_DIRTY' : 'DIMENSION147_CLEAN',
    template: check.templateId?.entityKey ?? (kind ? null : 'Unknown'),
    person: worker?.workerID?.entityKey ?? 'Unknown',
    controlText: chosen,
    177: Tracker.static.getMetric('page', 'Client Count'),
    employmentType: worker?.workerEmploymentType?.name ?? 'Unknown',
  };
}

const loads: Partial<Record<AssignmentKind, Record<'start' | 'end' | 'measure', string>>> = {
  classCode: {
    start: 'WCCC_LOAD_START_MARK',
    end: 'WCCC_LOAD_END_MARK',
    measure: 'WCCC_LOAD_MEASURE_LABEL',
  },
  organization: {
    start: 'INITIATE_ORG_LIST_MARK',
    end: 'ORG_LIST_LOADED_MARK',
    measure: 'ORG_LIST_INITIAL_LOAD_MEASURE',
  },
};

export const assignmentAnalytics = analytics(payrollDimensions, {
  /** Measures how long the first choices take to load. Only for kinds that may have many. */
  askForChoices: (kind: AssignmentKind) => (loads[kind] ? { mark: loads[kind].start } : []),
  showChoices: (kind: AssignmentKind, count: number) => {
    const { start, end, measure } = loads[kind] ?? {};
    if (!start || !end || !measure) return [];
    const record = {
      variable: measure,
      label: 'PERFORMANCE_MEASURE_VARIABLE',
      where: 'DIMENSION32_PAYROLLENTRY',
      view: 'GRID_LAYOUT_GRID',
    };
    return { measure, since: start, mark: end, ...record, shown: count };
  },
  /** The search text is not sent, as it may be personal. */
  useChoices: (kind: AssignmentKind, step: SelectorEvent) =>
    selection(steps[step], { subject: kind }),
  chooseAssignment: (kind: AssignmentKind) => selection('CHOOSE', { subject: kind }),
  chooseDeductionAmount: (text: string, { check, line }: AssignmentTarget) =>
    selection(`${text} Standard Amount`, {
      '05': 'PYQ:5000:20220527',
      17: check.payee.workerPayType,
      where: 'DIMENSION32_PAYROLLENTRY',
      subject: 'Deduction',
      77: check.getWorker()?.workerID?.entityKey,
      inside: 'EDITABLE_GRID : Rate/Amount Combo Box',
      110: `Deduction: ${line?.name}`,
      person: check.getWorker()?.workerID?.entityKey,
    }),
  endDistribution: (check: PayrollCheck, kind: AssignmentKind, chosen: string) => ({
    ...distributionEvent('DISABLE_AUTO_DISTRIBUTION', check, kind, chosen),
    eventId: 'PYQ:701:20220307',
  }),
  openDistribution: (check: PayrollCheck, kind?: AssignmentKind, chosen?: string) => ({
    ...distributionEvent('VIEW_AUTO_DISTRIBUTION_DETAILS', check, kind, chosen),
    eventId: 'PYQ:702:20220307',
  }),
});
