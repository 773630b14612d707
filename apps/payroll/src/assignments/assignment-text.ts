import { findGeoArea, StateGeoAreaType } from '@vandrel/company/geo-areas';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { rateText } from '@vandrel/framework/money';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type { Differential } from '@vandrel/payroll/records';
import { startCase, uniq } from 'es-toolkit';
import { earningsIn } from '../model/assigned';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollState } from '../state/payroll-state';
import type { AssignmentKind, AssignmentTarget, RowAssignmentKind } from './kinds';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export const stateName = (state: string) =>
  findGeoArea(StateGeoAreaType, state)?.name ?? startCase(state.toLowerCase());

/** Returns what a shift adds to the rate, such as "+$1.50/hr" or "+10%". */
export function differentialText({ diffAmount, diffPercentage }: Differential): string {
  const amount = bigDecimalOf(diffAmount);
  const percent = bigDecimalOf(diffPercentage);
  if (amount) return textOf('payroll.charge.perHour', rateText(amount));
  return percent ? `+${percent}%` : '';
}

/** True for an empty line. Only lines with an entry show what was chosen for them. */
const isBlank = (line: PayComponent) =>
  line.isNewPayComp() && !line.hours && !line.units && !line.overrideAmount;

function shiftText(line: PayComponent): string {
  if (!line.shift) return '';
  const differential = line.shiftDifferential ? differentialText(line.shiftDifferential) : '';
  return `${line.shift} ${differential}`.trim();
}

/**
 * Returns the worker's usual class code for accident insurance. It applies to all lines without
 * their own.
 */
export function usualClassText(check: PayrollCheck): string {
  const { classCode = '', isClassCodeWaived } = check.getWorker() ?? {};
  return classCode && isClassCodeWaived ? textOf('payroll.charge.waived') : classCode;
}

/**
 * True if the payroll has no automatic distribution. This affects only checks that aren't saved
 * yet.
 */
const isDistributionBlocked = (check: PayrollCheck) =>
  check.isNewCheck() && (inject(PayrollState).selectedPayPeriod?.autoDistBlocked ?? false);
/** True if the payee's pay is distributed over jobs or labor assignments by default. */
export const isUsuallyDistributed = (check: PayrollCheck): boolean =>
  (check.getWorker()?.hasAutoDist ?? false) && !isDistributionBlocked(check);
export const isDistributed = (check: PayrollCheck, line: PayComponent | undefined): boolean =>
  (line?.useAutoDistribution ?? false) && !isDistributionBlocked(check);

/**
 * True for an empty line of a saved check, if the company assigns pay. It shows no shift and no
 * class code.
 */
const hidesChoices = (line: PayComponent, check: PayrollCheck) =>
  isBlank(line) && !check.isNewCheck() && isPayAssigned();

/** The texts for one line. Some kinds have no text. */
const lineTexts: Partial<
  Record<AssignmentKind, (line: PayComponent, target: AssignmentTarget) => string>
> = {
  organization: ({ organization }, { check }) =>
    organization?.name ?? check.getWorker()?.organizationUnit ?? '',
  job: (line, { check }) =>
    isDistributed(check, line) ? textOf('payroll.charge.auto') : (line.job?.name ?? ''),
  laborAssignment: (line, { check }) =>
    isDistributed(check, line) ? textOf('payroll.charge.auto') : (line.laborAssignment?.name ?? ''),
  state: ({ stateWithholdingStates: states, stateWithholdingsOverriddenIndicator: isChosen }) =>
    isChosen && states ? states.map(stateName).join(', ') : textOf('payroll.charge.byCheck'),
  local({ localTaxes }) {
    if (!localTaxes) return textOf('payroll.charge.byCheck');
    const names = localTaxes.map(({ name }) => name).join(', ');
    return names || textOf('payroll.charge.noLocal');
  },
  shift: (line, { check }) => (hidesChoices(line, check) ? '' : shiftText(line)),
  classCode: (line, { check }) =>
    hidesChoices(line, check) ? '' : (line.classCode ?? usualClassText(check)),
};

/** Returns the text of a cell with choices: what was chosen, or else what applies by default. */
export function assignmentText(kind: AssignmentKind, target: AssignmentTarget): string {
  const { check, row, line } = target;
  const lineText = lineTexts[kind];
  if (!lineText) return '';
  if (line) return lineText(line, target);
  const texts = uniq(earningsIn(check, row).map((earning) => lineText(earning, target)));
  return texts.length > 1 ? textOf('payroll.charge.several') : (texts[0] ?? '');
}

/** True if the company assigns pay to jobs or labor assignments. */
export const isPayAssigned = (): boolean =>
  inject(PayrollState).clientHasProduct(['JOB_COSTING', 'LABOR_DISTRIBUTION']);

/** Returns what a row of a check can be assigned to in this company. */
export function rowAssignmentKinds(): RowAssignmentKind[] {
  const state = inject(PayrollState);
  const kinds: RowAssignmentKind[] = [];
  if (isPayAssigned()) kinds.push('organization');
  if (state.clientHasProduct('JOB_COSTING')) kinds.push('job');
  if (state.clientHasProduct('LABOR_DISTRIBUTION')) kinds.push('laborAssignment');
  if ((state.clientPayrollData?.clientStates.length ?? 0) > 1) kinds.push('state');
  if (isPayAssigned()) kinds.push('local');
  return kinds;
}

/**
 * True if there is more than one choice. A company with a single class code uses it for everybody.
 */
export function hasChoice(kind: AssignmentKind, { check, line }: AssignmentTarget): boolean {
  const worker = check.getWorker();
  if (!worker) return false;
  if (kind === 'classCode') return (worker.classCodeCount ?? 0) > 1;
  return kind !== 'shift' || line?.payRateTypeId === 'HOUR';
}
