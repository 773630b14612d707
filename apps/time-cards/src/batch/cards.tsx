import { addDays, type Day, type DayRange, isDay, today } from '@vandrel/core/day';
import { UserCancellationError } from '@vandrel/framework/errors';
import { dates } from '@vandrel/framework/kit/dates';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { dayIn, midnight } from '@vandrel/time/clock';
import type { AccessSection } from '@vandrel/time/codes';
import { nothingChosen } from '@vandrel/time/labor-levels';
import { type ManyHost, type ManyPerson, manyAction, type Told } from '@vandrel/time/many-people-frame';
import type { WorkDetails } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { compact, isEqual } from 'es-toolkit';
import { detailsRights } from '../details/entry/card-context';
import type { Key as CardKey } from '../details/texts/en';
import { isFarOff } from '../pay-adjustments/adjustment-list';
import type { DayLimits } from './days';
import { Days, Note, Notified, OneDay, Place } from './fields';
import { FinalCheck } from './final-check';
import { type CardOptions, forAll, forSome, placeTold, readOptions, readPeople } from './options';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.batch';
const ids = 'vandrel.app.time.timecard.batchaction';

const may =
  (section: AccessSection, right: 'edit' | 'delete') =>
  ({ access }: ManyHost) =>
    rightsIn(access).section(section)[right];

export const asked = ({ from, to }: DayRange) => ({ StartDate: from, EndDate: to });
export const daysTold = ({ from, to }: DayRange): Told => [`${own}.days` satisfies Key, dates.period({ startDate: from, endDate: to })];
export const dayTold = (day: Day): Told => [`${own}.day` satisfies Key, dates.day(day, 'weekday')];
export const noteTold = (...notes: string[]): Told => [`${own}.note` satisfies Key, compact(notes.map((note) => note.trim())).join(' · ')];
const notifiedTold = ({ email }: { email: string }): Told => [`${own}.notified` satisfies Key, email.trim()];
const notified = ({ email }: { email: string }) => (email.trim() ? { Email: email.trim() } : {});
const nothing = async () => undefined;

/** Entries of many people go at once, and for good. */
export async function confirmDeletion(days: DayRange, people: readonly ManyPerson[]): Promise<void> {
  const args = [`${people.length}`, dates.period({ startDate: days.from, endDate: days.to })];
  const isMeant = await agreedToDelete({ header: `${own}.delete.askTitle`, text: `${own}.delete.ask`, args });
  if (!isMeant) throw new UserCancellationError('The entries stay.');
}

/** So much is changed at once. */
export const usualLimits: DayLimits = { most: 92 };

export const deleteTimeCards = manyAction<DayRange & { note: string }, undefined>({
  title: `${own}.delete`,
  text: `${own}.delete.text`,
  done: `${own}.delete.done`,
  icon: 'cross-minus',
  testId: `${ids}.deletetimecards`,
  ...forSome,
  isFor: may('TIMECARD', 'delete'),
  load: nothing,
  begin: () => ({ from: '', to: '', note: '' }),
  Fields: ({ edit, details, host }) => (
    <>
      <Days edit={edit} days={details} limits={usualLimits} testId={`${ids}.deletetimecards.adddetails.daterangeselector`} />
      <Note edit={edit} required={detailsRights(host.access).isNoteRequired} />
    </>
  ),
  from: ({ from }) => midnight(from),
  told: (details) => [daysTold(details), noteTold(details.note)],
  confirm: confirmDeletion,
  send: (to, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.DELETE_TIME_CARDS', { ...to, ...asked(details), Note: details.note.trim() }),
});

interface Reassigned extends DayRange {
  where: WorkDetails;
}

export const reassignLaborLevels = manyAction<Reassigned, CardOptions>({
  title: `${own}.reassign`,
  text: `${own}.reassign.text`,
  done: `${own}.reassign.done`,
  icon: 'quon-i-building-office-01',
  testId: `${ids}.reassignlaborlevels`,
  ...forSome,
  isFor: may('TIMECARD', 'edit'),
  load: readOptions,
  begin: () => ({ from: '', to: '', where: nothingChosen }),
  check: ({ where }) => (isEqual(where, nothingChosen) ? (`${own}.fault.where` satisfies Key) : undefined),
  Fields: ({ edit, details, options, host }) => (
    <>
      <Days edit={edit} days={details} limits={usualLimits} testId={`${ids}.reassignlaborlevels.adddetails.daterangeselector`} />
      <Place {...edit.field('where')} options={options} host={host} open={`${own}.asIs`} />
    </>
  ),
  from: ({ from }) => midnight(from),
  told: (details, options) => [daysTold(details), placeTold(details.where, options)],
  send: (to, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.REASSIGN_LABOR_LEVELS', { ...to, ...asked(details), ...details.where }),
});

type Closing = { kind: 'CLOSE' | 'LOCK'; day: Day; email: string };

export const closeOrLock = manyAction<Closing, undefined>({
  title: `${own}.close`,
  text: `${own}.close.text`,
  done: `${own}.close.done`,
  icon: 'lock-locked',
  testId: `${ids}.closeorlocktimecards`,
  ...forAll,
  isFor: may('CAN_EDIT_LOCKED_TIMECARDS', 'edit'),
  load: nothing,
  begin: () => ({ kind: 'CLOSE', day: '', email: '' }),
  Fields: ({ edit, details: { day } }) => (
    <>
      <QelField
        {...edit.field('kind')}
        label={`${own}.close.kind`}
        options={(['CLOSE', 'LOCK'] as const).map((kind) => [kind, `${own}.close.${kind}` satisfies Key])}
        className="card-batch-short"
      />
      <OneDay
        edit={edit}
        label={`${own}.close.day`}
        testId={`${ids}.managetimecards.closeorlocktimecards.adddetails.date`}
        // "2072" for 2027 would close them for good.
        fault={isDay(day) && day > today() && isFarOff(day) ? ('vandrel.app.time.card.entry.fault.farOff' satisfies CardKey) : undefined}
      />
      <Notified edit={edit} />
    </>
  ),
  told: (details) => [
    [`${own}.close.kind`, `${own}.close.${details.kind}` satisfies Key],
    [`${own}.close.day`, dates.day(details.day, 'weekday')],
    notifiedTold(details),
  ],
  Review: FinalCheck,
  send: (to, { kind: ActionType, day: EffectiveDate, ...details }, _, { account }) =>
    account.call('ADMIN.BATCHACTION.CLOSE_OR_LOCK_TIMECARDS', { ...to, ...notified(details), ActionType, EffectiveDate }),
});

export const openTimeCards = manyAction<{ day: Day; isLocked: boolean; email: string }, undefined>({
  title: `${own}.open`,
  text: `${own}.open.text`,
  done: `${own}.open.done`,
  icon: 'editing-pencil',
  testId: `${ids}.opentimecards`,
  ...forSome,
  isFor: may('CAN_EDIT_LOCKED_TIMECARDS', 'edit'),
  load: nothing,
  begin: () => ({ day: '', isLocked: false, email: '' }),
  Fields: ({ edit }) => (
    <>
      <OneDay edit={edit} label={`${own}.open.day`} testId={`${ids}.managetimecards.opentimecards.adddetails.date`} />
      <QelCheck
        {...edit.field('isLocked')}
        label={`${own}.open.locked`}
        autoId={`${ids}.managetimecards.opentimecards.adddetails.lockthistimecardafteropening`}
      />
      <Notified edit={edit} />
    </>
  ),
  told: (details) => [
    [`${own}.open.day`, dates.day(details.day, 'weekday')],
    [`${own}.open.then`, details.isLocked && (`${own}.open.locked` satisfies Key)],
    notifiedTold(details),
  ],
  send: (to, { day: EffectiveDate, isLocked: LockThisTimeCardAfterOpening, ...details }, _, { account }) =>
    account.call('ADMIN.BATCHACTION.OPEN_TIMECARDS', { ...to, ...notified(details), EffectiveDate, LockThisTimeCardAfterOpening }),
});

type Notifying = DayRange & { email: string };

export const forecastTimeCards = manyAction<Notifying, undefined>({
  title: `${own}.forecast`,
  text: `${own}.forecast.text`,
  done: `${own}.forecast.done`,
  icon: 'chart-line',
  testId: `${ids}.forecasttimecards`,
  ...forSome,
  isFor: may('TIMECARD', 'edit'),
  load: nothing,
  begin: (_, { now }) => ({ from: addDays(dayIn(now), 1), to: '', email: '' }),
  Fields: ({ edit, details }) => (
    <>
      <Days
        edit={edit}
        days={details}
        limits={{ most: 120 }}
        testId={`${ids}.managetimecards.forecasttimecards.adddetails.daterangeselector`}
      />
      <Notified edit={edit} />
    </>
  ),
  people: (host) => readPeople(host, true),
  from: (_, { now }) => now,
  told: (details) => [daysTold(details), notifiedTold(details)],
  send: (to, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.FORECAST_TIMECARDS', { ...to, ...notified(details), ...asked(details) }),
});

export const reprocessTimeCards = manyAction<Notifying, CardOptions>({
  title: `${own}.reprocess`,
  text: `${own}.reprocess.text`,
  done: `${own}.reprocess.done`,
  icon: 'time-repeat',
  testId: `${ids}.reprocesstimecards`,
  ...forAll,
  isFor: may('TIMECARD', 'edit'),
  load: readOptions,
  begin: () => ({ from: '', to: '', email: '' }),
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
        testId={`${ids}.reprocesstimecards.adddetails.form`}
      />
      <Notified edit={edit} />
    </>
  ),
  from: (_, { now }) => now,
  told: (details) => [daysTold(details), notifiedTold(details)],
  send: (to, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.REPROCESS_TIMECARDS', { ...to, ...notified(details), ...asked(details) }),
});
