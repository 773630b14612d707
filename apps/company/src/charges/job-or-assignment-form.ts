import { findGeoArea, StateGeoAreaType } from '@vandrel/company/geo-areas';
import type {
  CompanyJob,
  Shift,
  TaxLocal,
  TaxLocalGroup,
  TaxState,
  WorkersCompClassCode,
} from '@vandrel/company/records';
import { addDays, type Day, today, yearOf } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { objection } from '@vandrel/framework/errors';
import { dateFormat } from '@vandrel/framework/kit/dates';
import type { Option } from '@vandrel/framework/kit/selector';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { isNil, sortBy, unionBy, unionWith } from 'es-toolkit';
import type { Key } from '../texts/en';

/** The members that jobs and labor assignments have in common. Pay can be charged to both. */
export type JobOrAssignment = Pick<
  CompanyJob,
  | 'primaryId'
  | 'startDate'
  | 'endDate'
  | 'shift'
  | 'taxStates'
  | 'taxLocals'
  | 'workerCompClassCode'
  | 'deleted'
>;
/** The values that can be chosen for a job or labor assignment. */
export interface JobOrAssignmentChoices {
  taxStates: readonly TaxState[];
  taxLocals: readonly TaxLocalGroup[];
  shifts: readonly Shift[];
  workersCompClassCodes: readonly WorkersCompClassCode[];
}

/** The fields of the form. Most of them contain an id, or an empty text for none. */
export interface JobOrAssignmentForm {
  startDate: Day;
  endDate: Day;
  state: string;
  locals: readonly TaxLocal[];
  shift: string;
  classCode: string;
}

/**
 * Shown in a form instead of an amount that the user isn't allowed to see. If the user enters
 * something, it replaces that amount.
 */
export const hiddenAmount = '••••••';

/** Returns undefined if there is no end. The service may send a date in the far future instead. */
export const lastDayOf = ({ endDate }: Pick<JobOrAssignment, 'endDate'>): Day | undefined =>
  endDate && endDate.year < CalendarDate.getEOT().year ? endDate.day : undefined;

export const dateStatusTexts = {
  current: 'company.charge.current',
  coming: 'company.charge.coming',
  ended: 'company.charge.ended',
} as const satisfies Record<string, Key>;
export function dateStatusOf(
  record: Pick<JobOrAssignment, 'startDate' | 'endDate'>,
  asOf: Day = today(),
): keyof typeof dateStatusTexts {
  const lastDay = lastDayOf(record);
  if (lastDay && lastDay < asOf) return 'ended';
  return record.startDate && record.startDate.day > asOf ? 'coming' : 'current';
}

/** Old class codes may have no state. */
const isSameCode = (one: WorkersCompClassCode, other: WorkersCompClassCode) =>
  one.classcode.state?.id === other.classcode.state?.id &&
  one.classcode.code === other.classcode.code &&
  (one.classcode.suffix || '') === (other.classcode.suffix || '');

/**
 * Returns the values that can be chosen, including the current ones. Otherwise saving would remove
 * a shift that has ended, for example. The current shift keeps its own data, because the list may
 * contain another differential or none. The service may leave out empty lists. Entries without an
 * id can't be chosen.
 */
export function jobOrAssignmentChoicesFor<L extends JobOrAssignmentChoices>(
  lists: L,
  { shift, taxStates: taxState, workerCompClassCode: code }: Partial<JobOrAssignment> = {},
): L {
  const stateIdOf = ({ stateType }: TaxState) => stateType?.id;
  const taxStates = unionBy(lists.taxStates ?? [], taxState ? [taxState] : [], stateIdOf);

  const taxLocals = (lists.taxLocals ?? []).filter(({ id }) => id);

  const shiftIdOf = ({ primaryId }: Shift) => primaryId?.entityKey;
  const listedShifts = (lists.shifts ?? []).map((one) =>
    shift && shiftIdOf(one) === shiftIdOf(shift) ? { ...one, ...shift } : one,
  );
  const shifts = unionBy(listedShifts, shift ? [shift] : [], shiftIdOf);

  const listedCodes = (lists.workersCompClassCodes ?? []).filter(
    ({ classcode }) => classcode?.entityId,
  );
  return {
    ...lists,
    taxStates: taxStates.filter(stateIdOf),
    taxLocals: taxLocals.map((one) => ({ ...one, children: one.children ?? [] })),
    shifts: shifts.filter(({ primaryId }) => primaryId),
    workersCompClassCodes: unionWith(listedCodes, code?.classcode ? [code] : [], isSameCode),
  };
}

export function formOf(
  record: Partial<JobOrAssignment>,
  { workersCompClassCodes }: JobOrAssignmentChoices,
): JobOrAssignmentForm {
  const { startDate, taxStates, taxLocals, shift, workerCompClassCode: code } = record;
  const listedCode = code?.classcode && workersCompClassCodes.find((one) => isSameCode(one, code));
  return {
    startDate: startDate?.day ?? '',
    endDate: lastDayOf(record) ?? '',
    state: taxStates?.stateType.id ?? '',
    locals: taxLocals ?? [],
    shift: shift?.primaryId?.entityKey ?? '',
    classCode: listedCode?.classcode.entityId.entityKey ?? '',
  };
}

export const classCodesIn = (
  { workersCompClassCodes }: JobOrAssignmentChoices,
  state: string,
): WorkersCompClassCode[] =>
  workersCompClassCodes.filter(({ classcode }) => !state || classcode.state?.id === state);
/** Clears the class code if it doesn't belong to the chosen state. A stored combination stays. */
export function classCodeResetFor(
  { state, classCode }: JobOrAssignmentForm,
  storedForm: JobOrAssignmentForm,
  lists: JobOrAssignmentChoices,
): Partial<JobOrAssignmentForm> {
  const isStored = state === storedForm.state && classCode === storedForm.classCode;
  if (isStored) return {};
  const isInState = classCodesIn(lists, state).some(
    ({ classcode }) => classcode.entityId.entityKey === classCode,
  );
  return isInState ? {} : { classCode: '' };
}

/** The service may return a tax state without an id. This means that there is none. */
export const withValidTaxState = <C extends JobOrAssignment>(record: C): C =>
  record.taxStates && !record.taxStates.stateType?.id ? { ...record, taxStates: null } : record;

/** For copies: removes an end date in the past. */
export const withoutPastEnd = <F extends JobOrAssignmentForm>(form: F): F =>
  form.endDate < today() ? { ...form, endDate: '' } : form;

export const startDateToday = (): Pick<JobOrAssignment, 'startDate'> => ({
  startDate: CalendarDate.of(today()),
});

/** Returns the record to save. Throws an error if it would start before its shift. */
export function jobOrAssignmentOf(
  form: JobOrAssignmentForm,
  lists: JobOrAssignmentChoices,
): JobOrAssignment {
  const shift = lists.shifts.find(({ primaryId }) => primaryId.entityKey === form.shift) ?? null;
  if (shift?.startDate && form.startDate < shift.startDate.day)
    throw tooEarly(shift, form.startDate);
  return {
    startDate: CalendarDate.of(form.startDate),
    endDate: form.endDate ? CalendarDate.of(form.endDate) : undefined,
    // If the record had ended, it becomes active again with the new end date.
    deleted: undefined,
    taxStates: lists.taxStates.find(({ stateType }) => stateType.id === form.state) ?? null,
    taxLocals: [...form.locals],
    shift,
    workerCompClassCode:
      lists.workersCompClassCodes.find(
        ({ classcode }) => classcode.entityId.entityKey === form.classCode,
      ) ?? null,
  };
}

function tooEarly({ name }: Shift, day: Day) {
  const isThisYear = yearOf(day) === yearOf(today());
  const format = dateFormat({
    month: 'short',
    day: 'numeric',
    ...(!isThisYear && { year: 'numeric' }),
  });
  return objection(
    'company.charge.shiftLater',
    name,
    format.format(CalendarDate.of(day).getDate()),
  );
}

/**
 * Returns the record with an end date of yesterday, so that no pay can be charged to it from today
 * on.
 */
export const asEndedYesterday = <C extends JobOrAssignment>(record: C): C => ({
  ...record,
  deleted: true,
  endDate: CalendarDate.of(addDays(today(), -1)),
});

export const stateName = ({ stateType: { id, name, value } }: TaxState): string =>
  findGeoArea(StateGeoAreaType, id, value, name)?.name ?? name ?? id;

/** Returns a text such as "Evening - 1.5%". */
export function shiftText({ name, differentialType, differentialAmount }: Shift): string {
  if (!differentialType || isNil(differentialAmount)) return name;
  const isPercentage = differentialType === 'PERCENTAGE';
  const differential = isPercentage
    ? `${differentialAmount}%`
    : qelBigDecimalToCurrency(new BigDecimal(differentialAmount));
  return [name, differential].filter(Boolean).join(' - ');
}

export const classCodeText = ({
  classcode: { code, suffix },
  description,
}: WorkersCompClassCode): string =>
  [[code, suffix].filter(Boolean).join('-'), description].join(' ');

/** Returns the local taxes as a tree. Each level is sorted by name. */
export const localOptions = (groups: readonly TaxLocalGroup[]): Option[] =>
  sortBy(groups, ['displayValue']).map(({ id, displayValue, children }) => ({
    id: `group ${id}`,
    displayName: displayValue,
    selectable: false,
    children: sortBy(children, ['displayValue']).map(optionOf),
  }));
export const optionOf = ({ id, displayValue }: TaxLocal): Option => ({
  id,
  displayName: displayValue,
});
