import { findGeoArea, StateGeoAreaType } from '@vandrel/company/geo-areas';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { rateText } from '@vandrel/framework/money';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type { Differential } from '@vandrel/payroll/records';
import { isEqual, startCase } from 'es-toolkit';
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
  const added = line.shiftDifferential ? differentialText(line.shiftDifferential) : '';
  return `${line.shift} ${added}`.trim();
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
const isLeftTogether = (check: PayrollCheck) =>
  check.isNewCheck() && (inject(PayrollState).selectedPayPeriod?.autoDistBlocked ?? false);
/** True if the payee's pay is distributed over jobs or labor assignments by default. */
export const isUsuallySpread = (check: PayrollCheck): boolean =>
  (check.getWorker()?.hasAutoDist ?? false) && !isLeftTogether(check);
export const isSpread = (check: PayrollCheck, line: PayComponent | undefined): boolean =>
  (line?.useAutoDistribution ?? false) && !isLeftTogether(check);

const ofLine: Partial<
  Record<AssignmentKind, (line: PayComponent, place: AssignmentTarget) => string>
> = {
  organization: ({ organization }, { check }) =>
    organization?.name ?? check.getWorker()?.organizationUnit ?? '',
  job: (line, { check }) =>
    isSpread(check, line) ? textOf('payroll.charge.auto') : (line.job?.name ?? ''),
  laborAssignment: (line, { check }) =>
    isSpread(check, line) ? textOf('payroll.charge.auto') : (line.laborAssignment?.name ?? ''),
  state: ({ stateWithholdingStates: states, stateWithholdingsOverriddenIndicator: isChosen }) =>
    isChosen && states ? states.map(stateName).join(', ') : textOf('payroll.charge.byCheck'),
  local: ({ localTaxes }) =>
    localTaxes
      ? localTaxes.map(({ name }) => name).join(', ') || textOf('payroll.charge.noLocal')
      : textOf('payroll.charge.byCheck'),
  shift: (line, { check }) =>
    isBlank(line) && !check.isNewCheck() && isPayCharged() ? '' : shiftText(line),
  classCode: (line, { check }) =>
    isBlank(line) && !check.isNewCheck() && isPayCharged()
      ? ''
      : (line.classCode ?? usualClassText(check)),
};

/** Returns the text of a cell with choices: what was chosen, or else what applies by default. */
export function assignmentText(kind: AssignmentKind, place: AssignmentTarget): string {
  const { check, row, line } = place;
  const shown = ofLine[kind];
  if (!shown) return '';
  if (line) return shown(line, place);
  const texts = earningsIn(check, row).map((one) => shown(one, place));
  return texts.every((text) => isEqual(text, texts[0]))
    ? (texts[0] ?? '')
    : textOf('payroll.charge.several');
}

/** True if the company assigns pay to jobs or labor assignments. */
export const isPayCharged = (): boolean =>
  inject(PayrollState).clientHasProduct(['JOB_COSTING', 'LABOR_DISTRIBUTION']);

/** Returns what a row of a check can be assigned to in this company. */
export function rowAssignmentKinds(): RowAssignmentKind[] {
  const state = inject(PayrollState);
  return [
    ...(isPayCharged() ? (['organization'] as const) : []),
    ...(state.clientHasProduct('JOB_COSTING') ? (['job'] as const) : []),
    ...(state.clientHasProduct('LABOR_DISTRIBUTION') ? (['laborAssignment'] as const) : []),
    ...((state.clientPayrollData?.clientStates.length ?? 0) > 1 ? (['state'] as const) : []),
    ...(isPayCharged() ? (['local'] as const) : []),
  ];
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
