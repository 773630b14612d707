import { addYears, type Day, dayOf, midnight, today } from '@vandrel/core/day';
import { isEqual, pickBy } from 'es-toolkit';
import { allEntriesId } from '../data/codes';
import type { ReportClient, ReportInputs, ReportSubmission, UnitChoice } from '../data/records';
import { type Chosen, type Control, controls } from './controls';
import { allOfThem, type OptionForm, type OptionOf } from './option-forms';
import { daysOf, periodEndDateType, periodTexts } from './periods';
import type { Key } from './texts/en';
import { isUnseen, offeredOf } from './unseen';

/** The values of the form. A missing day is an empty text. */
export interface Filled extends Chosen {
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
  Object.entries(options).flatMap(([option, [, name]]) => (name ? [[option, controls[name]]] : []));

export const flat = (choices: readonly UnitChoice[] = []): UnitChoice[] =>
  choices.flatMap((one) => [one, ...flat(one.children)]);
/**
 * Returns the value of a list for the selected entries. If these are all entries, the value also
 * includes those that are added later.
 */
export const listValueOf = (ids: readonly string[], offered: readonly UnitChoice[]): string[] =>
  ids.length > 0 && ids.length === offered.length ? [allEntriesId] : [...ids];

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
  const here = caids.flatMap((caid) => clients.filter((client) => client.caid === caid));
  const savedIds = ([inputs['clientsValue']].flat() as (ReportClient | string | undefined)[]).map(
    (one) => (typeof one === 'object' ? idOf(one) : one),
  );
  const saved = clients.filter((client) => savedIds.includes(idOf(client)));
  const begun = saved.length > 0 && here.every((client) => saved.includes(client)) ? saved : here;
  if (companies === 'one' || begun.length === 0) return [...here, ...begun, ...clients].slice(0, 1);
  return companies === 'alike'
    ? begun.filter((client) => isMember(client) === isMember(begun[0]!))
    : begun;
}

const halfADay = 12 * 60 * 60 * 1000;
/**
 * Returns a saved day. It was sent as midnight in an unknown time zone, so half a day is added to
 * find the right date in UTC.
 */
const savedDay = (value: unknown): Day =>
  Number(value) ? dayOf(Number(value) + halfADay, 'UTC') : '';

const years: readonly unknown[] = ['OV_CUR_YR', 'OV_PREV_YR', 'CURRENT_YEAR', 'PREVIOUS_YEAR'];
/**
 * Keeps the dates of a saved year. Otherwise a set about last year would change to the new year in
 * January.
 */
export function savedYearAsDays(inputs: ReportInputs, now = today()): Partial<ReportInputs> {
  const period = inputs['dateRangeTypeValue'];
  const end = savedDay(inputs['endDateMsValue']);
  return years.includes(period) && end && end !== daysOf(`${period}`, now)?.to
    ? { dateRangeTypeValue: 'OV_CUSTOM' }
    : {};
}

function firstDates(
  { dates }: OptionForm,
  inputs: ReportInputs,
  now: Day,
): Omit<Filled, 'reportName' | 'clients'> {
  const start = savedDay(inputs['startDateMsValue']);
  const end = savedDay(inputs['endDateMsValue']);
  const savedType = inputs['dateTypeValue'] as string | undefined;
  const usualType = dates?.type ?? '';
  // Services have two names for the end of pay periods. If the user can choose, any other value
  // counts as the default.
  const isOfPeriods = savedType === 'OV_PE_DT' || savedType === periodEndDateType;
  const dateType = isOfPeriods
    ? periodEndDateType
    : dates?.kind === 'check'
      ? usualType
      : (savedType ?? usualType);
  if (dates?.kind === 'day')
    return { startDay: start || now, endDay: dates.end ? now : '', dateRangeType: '', dateType };
  const usual = dates?.period ?? '';
  const known = inputs['dateRangeTypeValue'] as string | undefined;
  const isOther = known
    ? !Object.hasOwn(periodTexts, known)
    : (start || end) && !isEqual(daysOf(usual, now), { from: start, to: end });
  const saved = isOther ? 'OV_CUSTOM' : (known ?? usual);
  // A day that the user has left empty stays empty.
  const other = dates?.isOptional && known === 'OV_CUSTOM' ? '' : now;
  // A relative period gets its current days.
  const days = daysOf(saved, now) ?? { from: start || other, to: end || other };
  return { startDay: days.from, endDay: days.to, dateRangeType: saved, dateType };
}

function initialOf([initial, name]: OptionOf): unknown {
  if (initial !== allOfThem) return initial;
  const control: Control = controls[name!];
  return control.kind === 'checks' ? control.values.map(([value]) => value) : [allEntriesId];
}

/**
 * Returns the saved value as far as the form still offers it. Otherwise the form would show one
 * value and send another.
 */
function stillOffered(control: Control, saved: unknown, inputs: ReportInputs): unknown {
  if (control.kind === 'layout') {
    const { layouts = [] } = inputs;
    return layouts.length === 0
      ? saved
      : (layouts.find(({ id }) => id === `${saved}`) ?? layouts[0]!).id;
  }
  if (control.kind === 'radios' || control.kind === 'menu')
    return control.values.find(([value]) => isEqual(value, saved))?.[0];
  if (control.kind === 'flag')
    return [control.on, control.off].find((value) => isEqual(value, saved));
  if ((control.kind !== 'list' && control.kind !== 'checks') || saved === undefined) return saved;
  const savedIds = [saved].flat().map(String);
  if (control.kind === 'checks')
    return savedIds.filter((id) => control.values.some(([value]) => value === id));
  const offered = flat(inputs[control.of]);
  return listValueOf(savedIds, offered).filter(
    (id) => id === allEntriesId || offered.some((one) => one.id === id),
  );
}

/** Returns the initial values of all lists. They are used after other companies are selected. */
export const freshLists = ({ options = {} }: OptionForm): Partial<Filled> =>
  Object.fromEntries(
    Object.entries(options).flatMap(([option, row]) =>
      row[1] && controls[row[1]].kind === 'list' ? [[option, initialOf(row)]] : [],
    ),
  );

/**
 * Returns the value of an option without what the user may not see in these companies. Saved values
 * can come from a colleague.
 */
function seen(
  option: string,
  control: Control,
  { clients, [option]: value }: Filled,
  inputs: ReportInputs,
): unknown {
  if (control.kind === 'checks')
    return (value as string[]).filter((one) => !isUnseen(option, one, inputs, clients));
  if (!isUnseen(option, value, inputs, clients)) return value;
  return control.kind === 'radios'
    ? offeredOf(option, control.values, inputs, clients)[0]![0]
    : control.kind === 'flag' && control.off;
}

/**
 * Returns the values that are really sent. Disabled options get their replacement, and keep it when
 * they are enabled again.
 */
export function withEffectiveOptions(
  form: OptionForm,
  filled: Filled,
  inputs: ReportInputs,
): Filled {
  const replaced = controlsOf(form).flatMap(([option, { closed }]) =>
    closed && 'else' in closed && closed.when(filled) ? [[option, closed.else]] : [],
  );
  const told = controlsOf(form).map(([option, control]) => [
    option,
    seen(option, control, filled, inputs),
  ]);
  return { ...filled, ...Object.fromEntries([...told, ...replaced]) };
}

/** Returns the values with which the form begins: those of the last run, or else the defaults. */
export function initialOptions(
  form: OptionForm,
  inputs: ReportInputs,
  caids: readonly string[],
  now = today(),
): Filled {
  const options = Object.entries(form.options ?? {}).map(([option, row]) => {
    const saved = option === 'layoutId' ? inputs.layoutId : inputs[`${option}Value`];
    const [, name] = row;
    return [option, (name ? stillOffered(controls[name], saved, inputs) : saved) ?? initialOf(row)];
  });
  const filled = {
    ...Object.fromEntries(options),
    reportName: inputs.reportNameValue ?? '',
    clients: initialClients(form, inputs, caids),
    ...firstDates(form, inputs, now),
  };
  return withEffectiveOptions(form, filled, inputs);
}

const isOpen = ({ isShown, closed }: Control, filled: Filled) =>
  (isShown?.(filled) ?? true) && !closed?.when(filled);

/** Returns the changes that follow for other options when the user changes this one. */
export function dependentChanges(option: string, value: unknown): Partial<Filled> {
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
 * Returns the errors of the two days. `last` is the day that the user changed last, which shows the
 * error if they contradict each other.
 */
export function faultsOfDays(
  form: OptionForm,
  { startDay, endDay }: Filled,
  last?: 'start' | 'end',
): { start?: Key; end?: Key } {
  const { dates } = form;
  if (!dates) return {};
  const { earliest = '', latest = '9999' } = boundsOf(form);
  const isDay = dates.kind === 'day';
  const missing = !dates.isOptional && 'reports.options.days.missing';
  const start = startDay
    ? (startDay < earliest && 'reports.options.days.early') ||
      (isDay && startDay > latest && 'reports.options.days.late')
    : missing;
  if (isDay) return { ...(start && { start }) };
  const end = endDay ? endDay > latest && 'reports.options.days.late' : missing;
  if (start || end) return { ...(start && { start }), ...(end && { end }) };
  if (endDay && startDay > endDay)
    return last === 'start'
      ? { start: 'reports.options.days.startAfterEnd' }
      : { end: 'reports.options.days.endBeforeStart' };
  if (dates.mostYears && endDay > addYears(startDay, dates.mostYears))
    return { end: 'reports.options.days.twoYears' };
  return {};
}

/** Returns the fields that are still missing or invalid. */
export function missingOf(form: OptionForm, filled: Filled, inputs: ReportInputs): Key[] {
  const isMissing = (option: string, control: Control) =>
    'isRequired' in control &&
    control.isRequired &&
    isOpen(control, filled) &&
    (filled[option] as unknown[]).length === 0 &&
    (control.kind !== 'list' || flat(inputs[control.of]).length > 0);
  return [
    ...(filled.clients.length === 0 ? (['reports.options.companies'] as const) : []),
    ...(Object.keys(faultsOfDays(form, filled)).length > 0
      ? (['reports.options.days'] as const)
      : []),
    ...controlsOf(form).flatMap(([option, control]) =>
      isMissing(option, control) ? [control.text] : [],
    ),
  ];
}

export function submissionOf(
  form: OptionForm,
  { renditionId }: ReportInputs,
  filled: Filled,
): ReportSubmission {
  const { reportName, clients, startDay, endDay, dateType, dateRangeType } = filled;
  const options = Object.keys(form.options ?? {}).map((option) => [option, filled[option]]);
  const dates = form.dates && {
    startDateMs: startDay ? midnight(startDay) : undefined,
    endDateMs: endDay ? midnight(endDay) : undefined,
    dateType,
    dateRangeType: dateRangeType || undefined,
  };
  return {
    renditionId,
    reportName: reportName.trim(),
    clients: [...clients],
    ...pickBy({ ...dates, ...Object.fromEntries(options) }, (value) => value !== undefined),
  };
}
