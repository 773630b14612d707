import { addYears, type Day, type DayRange, dayOf, midnight, today } from '@vandrel/core/day';
import { isEmptyObject, isEqual, pickBy } from 'es-toolkit';
import { allEntriesId } from '../data/codes';
import type { ReportClient, ReportInputs, ReportSubmission, UnitChoice } from '../data/records';
import { type ChosenOptions, type Control, controls } from './controls';
import { allOfThem, type FormOption, type OptionForm } from './option-forms';
import { daysOf, periodEndDateType, periodTexts } from './periods';
import type { Key } from './texts/en';
import { isUnseen, visibleValuesOf } from './unseen';

/** The values of the form. A missing day is an empty text. */
export interface FilledForm extends ChosenOptions {
  reportName: string;
  /** For reports about a single day, this is the only one. */
  startDay: Day;
  endDay: Day;
  dateRangeType: string;
  dateType: string;
}

/**
 * True if the company belongs to a group. A run can include companies of groups, or companies
 * without a group, but not both.
 */
export const isMember = ({ accessGroupId }: ReportClient): boolean => accessGroupId !== undefined;

export const idOf = ({ id, companyId, caid }: ReportClient): string => id ?? companyId ?? caid;

/** Returns the options that have a form field. */
export const controlsOf = ({ options = {} }: OptionForm): [option: string, control: Control][] =>
  Object.entries(options).flatMap(([option, { control }]) =>
    control ? [[option, controls[control]]] : [],
  );

export const allChoicesIn = (choices: readonly UnitChoice[] = []): UnitChoice[] =>
  choices.flatMap((one) => [one, ...allChoicesIn(one.children)]);
/**
 * Returns the value of a list for the selected entries. If these are all entries, the value also
 * includes those that are added before the next run.
 */
export function listValueOf(ids: readonly string[], offered: readonly UnitChoice[]): string[] {
  const hasAll = ids.length === offered.length && offered.every(({ id }) => ids.includes(id));
  return ids.length > 0 && hasAll ? [allEntriesId] : [...ids];
}

/**
 * Returns the companies with which the form begins. The saved ones are used only if they include
 * all selected companies.
 */
export function initialClients(
  { companies }: OptionForm,
  inputs: ReportInputs,
  caids: readonly string[],
): ReportClient[] {
  const { clients } = inputs;
  // In the order in which the user selected them, because the page header shows the first one.
  const selected = caids.flatMap((caid) => clients.filter((client) => client.caid === caid));
  const saved = savedClientsIn(inputs);
  const canUseSaved = saved.length > 0 && selected.every((client) => saved.includes(client));
  const initial = canUseSaved ? saved : selected;
  if (companies === 'one' || initial.length === 0)
    return [...selected, ...initial, ...clients].slice(0, 1);
  if (companies === 'several') return initial;
  const isFirstMember = isMember(initial[0]!);
  return initial.filter((client) => isMember(client) === isFirstMember);
}

function savedClientsIn(inputs: ReportInputs): ReportClient[] {
  const saved = [inputs['clientsValue']].flat() as (ReportClient | string | undefined)[];
  const savedIds = saved.map((one) => (typeof one === 'object' ? idOf(one) : one));
  return inputs.clients.filter((client) => savedIds.includes(idOf(client)));
}

const halfADay = 12 * 60 * 60 * 1000;
/**
 * Returns a saved day. It was sent as midnight in an unknown time zone, so half a day is added to
 * find the right date in UTC.
 */
const savedDay = (value: unknown): Day =>
  Number(value) ? dayOf(Number(value) + halfADay, 'UTC') : '';

const yearPeriods: readonly unknown[] = [
  'OV_CUR_YR',
  'OV_PREV_YR',
  'CURRENT_YEAR',
  'PREVIOUS_YEAR',
];
/**
 * Keeps the dates of a saved year. Otherwise a set about last year would change to the new year in
 * January.
 */
export function savedYearAsDays(inputs: ReportInputs, now = today()): Partial<ReportInputs> {
  const period = inputs['dateRangeTypeValue'];
  const end = savedDay(inputs['endDateMsValue']);
  const isFormerYear =
    yearPeriods.includes(period) && end !== '' && end !== daysOf(`${period}`, now)?.to;
  return isFormerYear ? { dateRangeTypeValue: 'OV_CUSTOM' } : {};
}

/**
 * Services have two names for the end of pay periods. If the user can choose, any other value counts
 * as the default.
 */
function initialDateType(dates: OptionForm['dates'], saved: string | undefined): string {
  if (saved === 'OV_PE_DT' || saved === periodEndDateType) return periodEndDateType;
  const usual = dates?.type ?? '';
  return dates?.kind === 'check' ? usual : (saved ?? usual);
}

interface SavedPeriod {
  period: string | undefined;
  days: DayRange;
}

/** Returns the saved period, or "custom" for days that belong to no known period. */
function initialPeriod(defaultPeriod: string, saved: SavedPeriod, now: Day): string {
  const { period, days } = saved;
  if (period) return Object.hasOwn(periodTexts, period) ? period : 'OV_CUSTOM';
  const hasDays = days.from !== '' || days.to !== '';
  if (hasDays && !isEqual(daysOf(defaultPeriod, now), days)) return 'OV_CUSTOM';
  return period ?? defaultPeriod;
}

function initialDates(
  { dates }: OptionForm,
  inputs: ReportInputs,
  now: Day,
): Omit<FilledForm, 'reportName' | 'clients'> {
  const start = savedDay(inputs['startDateMsValue']);
  const end = savedDay(inputs['endDateMsValue']);
  const dateType = initialDateType(dates, inputs['dateTypeValue'] as string | undefined);
  if (dates?.kind === 'day')
    return { startDay: start || now, endDay: dates.end ? now : '', dateRangeType: '', dateType };
  const savedPeriod = inputs['dateRangeTypeValue'] as string | undefined;
  const period = initialPeriod(
    dates?.period ?? '',
    { period: savedPeriod, days: { from: start, to: end } },
    now,
  );
  // A day that the user has left empty stays empty.
  const missingDay = dates?.isOptional && savedPeriod === 'OV_CUSTOM' ? '' : now;
  // A relative period gets its current days.
  const days = daysOf(period, now) ?? { from: start || missingDay, to: end || missingDay };
  return { startDay: days.from, endDay: days.to, dateRangeType: period, dateType };
}

function initialValueOf({ initial, control: name }: FormOption): unknown {
  if (initial !== allOfThem) return initial;
  const control: Control = controls[name!];
  return control.kind === 'checks' ? control.values.map(([value]) => value) : [allEntriesId];
}

/**
 * Returns the saved value as far as the form still offers it. Otherwise the form would show one
 * value and send another.
 */
function stillOffered(control: Control, saved: unknown, inputs: ReportInputs): unknown {
  const savedIds = [saved].flat().map(String);
  switch (control.kind) {
    case 'radios':
    case 'menu':
      return control.values.find(([value]) => isEqual(value, saved))?.[0];
    case 'flag':
      return [control.on, control.off].find((value) => isEqual(value, saved));
    case 'text':
      return saved;
    case 'layout': {
      const { layouts = [] } = inputs;
      if (layouts.length === 0) return saved;
      const savedLayout = layouts.find(({ id }) => id === `${saved}`);
      return (savedLayout ?? layouts[0]!).id;
    }
    case 'checks': {
      if (saved === undefined) return undefined;
      const offeredIds: readonly string[] = control.values.map(([value]) => value);
      return savedIds.filter((id) => offeredIds.includes(id));
    }
    case 'list': {
      if (saved === undefined) return undefined;
      const offered = allChoicesIn(inputs[control.of]);
      const offeredIds = [allEntriesId, ...offered.map(({ id }) => id)];
      return listValueOf(savedIds, offered).filter((id) => offeredIds.includes(id));
    }
  }
}

/** Returns the initial values of all lists. They are used after other companies are selected. */
export function initialLists({ options = {} }: OptionForm): Partial<FilledForm> {
  const lists = Object.entries(options).filter(
    ([, { control }]) => control && controls[control].kind === 'list',
  );
  return Object.fromEntries(lists.map(([name, option]) => [name, initialValueOf(option)]));
}

/**
 * Returns the value of an option without what the user may not see in these companies. Saved values
 * can come from a colleague.
 */
function withoutUnseen(
  option: string,
  control: Control,
  { clients, [option]: value }: FilledForm,
  inputs: ReportInputs,
): unknown {
  if (control.kind === 'checks')
    return (value as string[]).filter((one) => !isUnseen(option, one, inputs, clients));
  if (!isUnseen(option, value, inputs, clients)) return value;
  if (control.kind === 'radios') {
    const [firstVisible] = visibleValuesOf(option, control.values, inputs, clients);
    return firstVisible![0];
  }
  return control.kind === 'flag' && control.off;
}

/**
 * Returns the values that are really sent. Disabled options get their replacement, and keep it when
 * they are enabled again.
 */
export function withEffectiveOptions(
  form: OptionForm,
  filled: FilledForm,
  inputs: ReportInputs,
): FilledForm {
  const options: Partial<FilledForm> = {};
  for (const [option, control] of controlsOf(form)) {
    const { disabled } = control;
    options[option] =
      disabled && 'sentInstead' in disabled && disabled.when(filled)
        ? disabled.sentInstead
        : withoutUnseen(option, control, filled, inputs);
  }
  return { ...filled, ...options };
}

/** Returns the values with which the form begins: those of the last run, or else the defaults. */
export function initialOptions(
  form: OptionForm,
  inputs: ReportInputs,
  caids: readonly string[],
  now = today(),
): FilledForm {
  const options = Object.entries(form.options ?? {}).map(([name, option]) => {
    const saved = name === 'layoutId' ? inputs.layoutId : inputs[`${name}Value`];
    const { control } = option;
    const offered = control ? stillOffered(controls[control], saved, inputs) : saved;
    return [name, offered ?? initialValueOf(option)];
  });
  const filled = {
    ...Object.fromEntries(options),
    reportName: inputs.reportNameValue ?? '',
    clients: initialClients(form, inputs, caids),
    ...initialDates(form, inputs, now),
  };
  return withEffectiveOptions(form, filled, inputs);
}

const isEnabled = ({ isShown, disabled }: Control, filled: FilledForm) =>
  (isShown?.(filled) ?? true) && !disabled?.when(filled);

/** Returns the changes that follow for other options when the user changes this one. */
export function dependentChanges(option: string, value: unknown): Partial<FilledForm> {
  if (option === 'organizeTransactions') return { includeEeName: false };
  if (option !== 'useCustomColumnHeadings') return {};
  const columns = [
    'hoursColumns',
    'earningsColumns',
    'otherItemsColumns',
    'reimbursementsColumns',
    'employeeDeductionsColumns',
  ] as const;
  return Object.fromEntries(columns.map((name) => [name, value === true ? [allEntriesId] : []]));
}

const boundsOf = ({ dates }: OptionForm): { earliest?: Day; latest?: Day } => ({
  ...(dates?.yearsBack !== undefined && { earliest: addYears(today(), -dates.yearsBack) }),
  ...(dates?.yearsAhead !== undefined && { latest: addYears(today(), dates.yearsAhead) }),
});

/**
 * Returns the errors of the two days. `lastChanged` is the day that the user changed last, which
 * shows the error if they contradict each other.
 */
export function faultsOfDays(
  form: OptionForm,
  { startDay, endDay }: FilledForm,
  lastChanged?: 'start' | 'end',
): { start?: Key; end?: Key } {
  const { dates } = form;
  if (!dates) return {};
  const { earliest = '', latest = '9999' } = boundsOf(form);
  const isSingleDay = dates.kind === 'day';
  const missing = dates.isOptional ? undefined : 'reports.options.days.missing';
  const faultOfStart = (): Key | undefined => {
    if (!startDay) return missing;
    if (startDay < earliest) return 'reports.options.days.early';
    return isSingleDay && startDay > latest ? 'reports.options.days.late' : undefined;
  };
  const faultOfEnd = (): Key | undefined => {
    if (isSingleDay) return undefined;
    if (!endDay) return missing;
    return endDay > latest ? 'reports.options.days.late' : undefined;
  };
  const start = faultOfStart();
  const end = faultOfEnd();
  if (start || end) return { ...(start && { start }), ...(end && { end }) };
  if (isSingleDay) return {};
  if (endDay && startDay > endDay) {
    return lastChanged === 'start'
      ? { start: 'reports.options.days.startAfterEnd' }
      : { end: 'reports.options.days.endBeforeStart' };
  }
  if (dates.maxYears && endDay > addYears(startDay, dates.maxYears))
    return { end: 'reports.options.days.twoYears' };
  return {};
}

/** Returns the fields that are still missing or invalid. */
export function missingFieldsOf(form: OptionForm, filled: FilledForm, inputs: ReportInputs): Key[] {
  const isMissing = (option: string, control: Control) =>
    'isRequired' in control &&
    control.isRequired &&
    isEnabled(control, filled) &&
    (filled[option] as unknown[]).length === 0 &&
    (control.kind !== 'list' || allChoicesIn(inputs[control.of]).length > 0);
  const missing: Key[] = [];
  if (filled.clients.length === 0) missing.push('reports.options.companies');
  if (!isEmptyObject(faultsOfDays(form, filled))) missing.push('reports.options.days');
  for (const [option, control] of controlsOf(form))
    if (isMissing(option, control)) missing.push(control.text);
  return missing;
}

/** Services only have an id for all employees. For all entries of other lists, they get each id. */
function sentValueOf(control: Control | undefined, value: unknown, inputs: ReportInputs): unknown {
  const isWholeList = control?.kind === 'list' && isEqual(value, [allEntriesId]);
  if (!isWholeList || control.of === 'employees') return value;
  return allChoicesIn(inputs[control.of]).map(({ id }) => id);
}

export function submissionOf(
  form: OptionForm,
  inputs: ReportInputs,
  filled: FilledForm,
): ReportSubmission {
  const { reportName, clients, startDay, endDay, dateType, dateRangeType } = filled;
  const options = Object.entries(form.options ?? {}).map(([option, { control }]) => [
    option,
    sentValueOf(control && controls[control], filled[option], inputs),
  ]);
  const dates = form.dates && {
    startDateMs: startDay ? midnight(startDay) : undefined,
    endDateMs: endDay ? midnight(endDay) : undefined,
    dateType,
    dateRangeType: dateRangeType || undefined,
  };
  return {
    renditionId: inputs.renditionId,
    reportName: reportName.trim(),
    clients: [...clients],
    ...pickBy({ ...dates, ...Object.fromEntries(options) }, (value) => value !== undefined),
  };
}
