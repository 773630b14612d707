import { addDays, type Day, type DayRange, isDay, today } from '@vandrel/core/day';
import { UserCancellationError } from '@vandrel/framework/errors';
import { dates } from '@vandrel/framework/kit/dates';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { dayIn, midnightWallClock } from '@vandrel/time/clock';
import type { AccessSection } from '@vandrel/time/codes';
import { nothingChosen } from '@vandrel/time/labor-levels';
import {
  type ManyPeopleEnvironment,
  type ManyPerson,
  manyAction,
  type ReviewLine,
} from '@vandrel/time/many-people-frame';
import type { WorkDetails } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { compact, isEqual } from 'es-toolkit';
import { detailsRights } from '../details/entry/card-context';
import type { Key as CardKey } from '../details/texts/en';
import { isFarOff } from '../pay-adjustments/adjustment-list';
import type { DayLimits } from './days';
import { Days, Note, NotificationEmailField, OneDay, WorkDetailsField } from './fields';
import { FinalCheck } from './final-check';
import {
  type CardOptions,
  forChosenPeople,
  forEverybody,
  placeReviewLine,
  readOptions,
  readPeople,
} from './options';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.batch';
const testIdPrefix = 'vandrel.app.time.timecard.batchaction';

const hasRight =
  (section: AccessSection, right: 'edit' | 'delete') =>
  ({ access }: ManyPeopleEnvironment) =>
    rightsIn(access).section(section)[right];

export const dateParamsOf = ({ from, to }: DayRange) => ({ StartDate: from, EndDate: to });
export const daysReviewLine = ({ from, to }: DayRange): ReviewLine => [
  `${textPrefix}.days` satisfies Key,
  dates.period({ startDate: from, endDate: to }),
];
export const dayReviewLine = (day: Day): ReviewLine => [
  `${textPrefix}.day` satisfies Key,
  dates.day(day, 'weekday'),
];
export const noteReviewLine = (...notes: string[]): ReviewLine => [
  `${textPrefix}.note` satisfies Key,
  compact(notes.map((note) => note.trim())).join(' · '),
];
const notifiedReviewLine = ({ email }: { email: string }): ReviewLine => [
  `${textPrefix}.notified` satisfies Key,
  email.trim(),
];
const emailParamsOf = ({ email }: { email: string }) =>
  email.trim() ? { Email: email.trim() } : {};
const withoutOptions = async () => undefined;

/**
 * Deletes the entries of many employees at once and can't be undone, so the user has to confirm it.
 */
export async function confirmDeletion(
  days: DayRange,
  people: readonly ManyPerson[],
): Promise<void> {
  const args = [`${people.length}`, dates.period({ startDate: days.from, endDate: days.to })];
  const isConfirmed = await agreedToDelete({
    header: `${textPrefix}.delete.askTitle`,
    text: `${textPrefix}.delete.ask`,
    args,
  });
  if (!isConfirmed) throw new UserCancellationError('The entries stay.');
}

/** The largest range that one batch action can change, in days. */
export const usualLimits: DayLimits = { maxDays: 92 };

export const deleteTimeCards = manyAction<DayRange & { note: string }, undefined>({
  title: `${textPrefix}.delete`,
  text: `${textPrefix}.delete.text`,
  doneText: `${textPrefix}.delete.done`,
  icon: 'cross-minus',
  testId: `${testIdPrefix}.deletetimecards`,
  ...forChosenPeople,
  isFor: hasRight('TIMECARD', 'delete'),
  load: withoutOptions,
  initialDetails: () => ({ from: '', to: '', note: '' }),
  Fields: ({ edit, details, host }) => (
    <>
      <Days
        edit={edit}
        days={details}
        limits={usualLimits}
        testId={`${testIdPrefix}.deletetimecards.adddetails.daterangeselector`}
      />
      <Note edit={edit} required={detailsRights(host.access).isNoteRequired} />
    </>
  ),
  firstChangedMoment: ({ from }) => midnightWallClock(from),
  reviewLines: (details) => [daysReviewLine(details), noteReviewLine(details.note)],
  confirm: confirmDeletion,
  send: (to, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.DELETE_TIME_CARDS', {
      ...to,
      ...dateParamsOf(details),
      Note: details.note.trim(),
    }),
});

interface ReassignFields extends DayRange {
  where: WorkDetails;
}

export const reassignLaborLevels = manyAction<ReassignFields, CardOptions>({
  title: `${textPrefix}.reassign`,
  text: `${textPrefix}.reassign.text`,
  doneText: `${textPrefix}.reassign.done`,
  icon: 'quon-i-building-office-01',
  testId: `${testIdPrefix}.reassignlaborlevels`,
  ...forChosenPeople,
  isFor: hasRight('TIMECARD', 'edit'),
  load: readOptions,
  initialDetails: () => ({ from: '', to: '', where: nothingChosen }),
  check: ({ where }) =>
    isEqual(where, nothingChosen) ? (`${textPrefix}.fault.where` satisfies Key) : undefined,
  Fields: ({ edit, details, options, host }) => (
    <>
      <Days
        edit={edit}
        days={details}
        limits={usualLimits}
        testId={`${testIdPrefix}.reassignlaborlevels.adddetails.daterangeselector`}
      />
      <WorkDetailsField
        {...edit.field('where')}
        options={options}
        host={host}
        openLabel={`${textPrefix}.asIs`}
      />
    </>
  ),
  firstChangedMoment: ({ from }) => midnightWallClock(from),
  reviewLines: (details, options) => [
    daysReviewLine(details),
    placeReviewLine(details.where, options),
  ],
  send: (to, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.REASSIGN_LABOR_LEVELS', {
      ...to,
      ...dateParamsOf(details),
      ...details.where,
    }),
});

type CloseFields = { kind: 'CLOSE' | 'LOCK'; day: Day; email: string };

export const closeOrLock = manyAction<CloseFields, undefined>({
  title: `${textPrefix}.close`,
  text: `${textPrefix}.close.text`,
  doneText: `${textPrefix}.close.done`,
  icon: 'lock-locked',
  testId: `${testIdPrefix}.closeorlocktimecards`,
  ...forEverybody,
  isFor: hasRight('CAN_EDIT_LOCKED_TIMECARDS', 'edit'),
  load: withoutOptions,
  initialDetails: () => ({ kind: 'CLOSE', day: '', email: '' }),
  Fields: ({ edit, details: { day } }) => (
    <>
      <QelField
        {...edit.field('kind')}
        label={`${textPrefix}.close.kind`}
        options={(['CLOSE', 'LOCK'] as const).map((kind) => [
          kind,
          `${textPrefix}.close.${kind}` satisfies Key,
        ])}
        className="card-batch-short"
      />
      <OneDay
        edit={edit}
        label={`${textPrefix}.close.day`}
        testId={`${testIdPrefix}.managetimecards.closeorlocktimecards.adddetails.date`}
        // A typo such as 2072 for 2027 would close the time cards for good.
        fault={
          isDay(day) && day > today() && isFarOff(day)
            ? ('vandrel.app.time.card.entry.fault.farOff' satisfies CardKey)
            : undefined
        }
      />
      <NotificationEmailField edit={edit} />
    </>
  ),
  reviewLines: (details) => [
    [`${textPrefix}.close.kind`, `${textPrefix}.close.${details.kind}` satisfies Key],
    [`${textPrefix}.close.day`, dates.day(details.day, 'weekday')],
    notifiedReviewLine(details),
  ],
  Review: FinalCheck,
  send: (to, { kind: ActionType, day: EffectiveDate, ...details }, _, { account }) =>
    account.call('ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS', {
      ...to,
      ...emailParamsOf(details),
      ActionType,
      EffectiveDate,
    }),
});

export const openTimeCards = manyAction<{ day: Day; isLocked: boolean; email: string }, undefined>({
  title: `${textPrefix}.open`,
  text: `${textPrefix}.open.text`,
  doneText: `${textPrefix}.open.done`,
  icon: 'editing-pencil',
  testId: `${testIdPrefix}.opentimecards`,
  ...forChosenPeople,
  isFor: hasRight('CAN_EDIT_LOCKED_TIMECARDS', 'edit'),
  load: withoutOptions,
  initialDetails: () => ({ day: '', isLocked: false, email: '' }),
  Fields: ({ edit }) => (
    <>
      <OneDay
        edit={edit}
        label={`${textPrefix}.open.day`}
        testId={`${testIdPrefix}.managetimecards.opentimecards.adddetails.date`}
      />
      <QelCheck
        {...edit.field('isLocked')}
        label={`${textPrefix}.open.locked`}
        autoId={`${testIdPrefix}.managetimecards.opentimecards.adddetails.lockthistimecardafteropening`}
      />
      <NotificationEmailField edit={edit} />
    </>
  ),
  reviewLines: (details) => [
    [`${textPrefix}.open.day`, dates.day(details.day, 'weekday')],
    [`${textPrefix}.open.then`, details.isLocked && (`${textPrefix}.open.locked` satisfies Key)],
    notifiedReviewLine(details),
  ],
  send: (
    to,
    { day: EffectiveDate, isLocked: LockThisTimeCardAfterOpening, ...details },
    _,
    { account },
  ) =>
    account.call('ADMIN.BATCHACTION.OPEN_TIMECARDS', {
      ...to,
      ...emailParamsOf(details),
      EffectiveDate,
      LockThisTimeCardAfterOpening,
    }),
});

type DaysAndEmail = DayRange & { email: string };

export const forecastTimeCards = manyAction<DaysAndEmail, undefined>({
  title: `${textPrefix}.forecast`,
  text: `${textPrefix}.forecast.text`,
  doneText: `${textPrefix}.forecast.done`,
  icon: 'chart-line',
  testId: `${testIdPrefix}.forecasttimecards`,
  ...forChosenPeople,
  isFor: hasRight('TIMECARD', 'edit'),
  load: withoutOptions,
  initialDetails: (_, { now }) => ({ from: addDays(dayIn(now), 1), to: '', email: '' }),
  Fields: ({ edit, details }) => (
    <>
      <Days
        edit={edit}
        days={details}
        limits={{ maxDays: 120 }}
        testId={`${testIdPrefix}.managetimecards.forecasttimecards.adddetails.daterangeselector`}
      />
      <NotificationEmailField edit={edit} />
    </>
  ),
  people: (host) => readPeople(host, { hasForecastPolicy: true }),
  firstChangedMoment: (_, { now }) => now,
  reviewLines: (details) => [daysReviewLine(details), notifiedReviewLine(details)],
  send: (to, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.FORECAST_TIMECARDS', {
      ...to,
      ...emailParamsOf(details),
      ...dateParamsOf(details),
    }),
});

export const reprocessTimeCards = manyAction<DaysAndEmail, CardOptions>({
  title: `${textPrefix}.reprocess`,
  text: `${textPrefix}.reprocess.text`,
  doneText: `${textPrefix}.reprocess.done`,
  icon: 'time-repeat',
  testId: `${testIdPrefix}.reprocesstimecards`,
  ...forEverybody,
  isFor: hasRight('TIMECARD', 'edit'),
  load: readOptions,
  initialDetails: () => ({ from: '', to: '', email: '' }),
  Fields: ({ edit, details, options }) => (
    <>
      <Days
        edit={edit}
        days={details}
        limits={{
          ...usualLimits,
          earliest: dayIn(options.MinStartDate),
          latestStart: dayIn(options.MaxStartDate) || undefined,
          latest: dayIn(options.MaxEndDate) || undefined,
        }}
        testId={`${testIdPrefix}.reprocesstimecards.adddetails.form`}
      />
      <NotificationEmailField edit={edit} />
    </>
  ),
  firstChangedMoment: (_, { now }) => now,
  reviewLines: (details) => [daysReviewLine(details), notifiedReviewLine(details)],
  send: (to, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.REPROCESS_TIMECARDS', {
      ...to,
      ...emailParamsOf(details),
      ...dateParamsOf(details),
    }),
});
