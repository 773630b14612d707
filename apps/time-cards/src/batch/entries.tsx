import { dates } from '@vandrel/framework/kit/dates';
import { dayIn, displayTime, displayTimes } from '@vandrel/time/clock';
import {
  type DetailsProps,
  type ManyPeopleEnvironment,
  manyAction,
} from '@vandrel/time/many-people-frame';
import { rightsIn } from '@vandrel/time/rights';
import { useEffect } from 'react';
import { detailsRights } from '../details/entry/card-context';
import {
  type EntryFields,
  endProposal,
  newEntry,
  newPunchesOf,
  nonWorkOf,
  noType,
  punchesOf,
  repeatedDays,
} from '../details/entry/entry';
import { EntryForm, PunchForm, TimeOffForm } from '../details/entry/entry-fields';
import { punchName } from '../details/punch-names';
import { dayReviewLine, noteReviewLine } from './cards';
import { type CardOptions, forChosenPeople, placeReviewLine, readOptions } from './options';

const idPrefix = 'vandrel.app.time.batch';
const ids = 'vandrel.app.time.timecard.batchaction';

/**
 * Neutral default times. The usual hours of a single employee don't fit a change for many
 * employees.
 */
const usual = { DefaultStart: '2000-01-01T09:00:00', DefaultShiftLengthSecs: 8 * 3600 };

const shared = {
  ...forChosenPeople,
  isFor: ({ access }: ManyPeopleEnvironment) => rightsIn(access).section('TIMECARD').add,
  load: readOptions,
} as const;

type EntryProps = DetailsProps<EntryFields, CardOptions>;

/**
 * Used by all entry forms. Closed time cards don't lock the fields, because only some employees may
 * have them. The review step names these employees.
 */
function useEntry({ edit, details, options: { levels, loadLevels }, host }: EntryProps) {
  useEffect(loadLevels, [loadLevels]);
  const rules = { ...detailsRights(host.access), locks: {} };
  return {
    edit,
    fields: details,
    rules,
    preference: host.preference,
    levels,
    testId: `${ids}.entry`,
  };
}
const PunchFields = (props: EntryProps) => <PunchForm {...useEntry(props)} />;
const WorkFields = (props: EntryProps) => <EntryForm {...useEntry(props)} types={[]} />;
const TimeOffFields = (props: EntryProps) => (
  <TimeOffForm
    {...useEntry(props)}
    types={props.options.NonWorkTypes.map((type) => ({
      ...type,
      PayTypeWithBalance: type.PayTypeName,
    }))}
  />
);

export const addPunch = manyAction<EntryFields, CardOptions>({
  ...shared,
  title: `${idPrefix}.punch`,
  text: `${idPrefix}.punch.text`,
  doneText: `${idPrefix}.punch.done`,
  icon: 'cross-plus',
  testId: `${ids}.addpunch`,
  initialDetails: (_, { now }) => ({ ...newEntry(dayIn(now), usual), outTime: '' }),
  Fields: PunchFields,
  firstChangedMoment: (details) => punchesOf(details)[0]!.TransactionLocalDateTime,
  reviewLines: (details, options, { preference }) => {
    const { TransactionLocalDateTime: at, TransactionType } = punchesOf(details)[0]!;
    return [
      [`${idPrefix}.type`, punchName(TransactionType)],
      dayReviewLine(details.inDay),
      [`${idPrefix}.time`, displayTime(at, preference)],
      placeReviewLine(details, options),
      noteReviewLine(details.inNote),
    ];
  },
  send: (asked, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.ADD_PUNCH', { ...asked, Punch: punchesOf(details)[0]! }),
});

export const addNonWorkShift = manyAction<EntryFields, CardOptions>({
  ...shared,
  title: `${idPrefix}.nonWork`,
  text: `${idPrefix}.nonWork.text`,
  doneText: `${idPrefix}.nonWork.done`,
  icon: 'calendar-event',
  testId: `${ids}.addnonworkshift`,
  // No type is preselected, because time off can reduce the balance of every chosen employee.
  initialDetails: (_, { now }) => ({ ...newEntry(dayIn(now), usual), payType: noType }),
  Fields: TimeOffFields,
  firstChangedMoment: (details) => nonWorkOf(details).ActualDateTimeIn,
  daysOff: ({ inDay }) => [inDay],
  reviewLines: (details, options, { preference }) => {
    const { ActualDateTimeIn: begin, ActualDateTimeOut: end } = nonWorkOf(details);
    return [
      [
        `${idPrefix}.type`,
        options.NonWorkTypes.find(({ PayTypeId }) => PayTypeId === details.payType)?.PayTypeName,
      ],
      dayReviewLine(details.inDay),
      [`${idPrefix}.time`, displayTimes(begin, end, preference)],
      placeReviewLine(details, options),
      noteReviewLine(details.inNote),
    ];
  },
  send: (asked, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT', { ...asked, Entry: nonWorkOf(details) }),
});

export const addWorkShift = manyAction<EntryFields, CardOptions>({
  ...shared,
  title: `${idPrefix}.work`,
  text: `${idPrefix}.work.text`,
  doneText: `${idPrefix}.work.done`,
  icon: 'time-repeat',
  testId: `${ids}.addworkshift`,
  initialDetails: (_, { now }) => newEntry(dayIn(now), usual),
  proposed: endProposal,
  Fields: WorkFields,
  firstChangedMoment: (details) =>
    newPunchesOf(details)
      .map((punch) => punch.TransactionLocalDateTime)
      .sort()[0]!,
  reviewLines: (details, options, { preference }) => {
    const times = punchesOf(details).map((punch) => punch.TransactionLocalDateTime);
    const others = repeatedDays(details.inDay, details);
    return [
      dayReviewLine(details.inDay),
      [
        `${idPrefix}.time`,
        times.length > 1
          ? displayTimes(times[0]!, times[1]!, preference)
          : displayTime(times[0]!, preference),
      ],
      [`${idPrefix}.repeated`, others.map((day) => dates.day(day, 'shortWeekday')).join('; ')],
      placeReviewLine(details, options),
      noteReviewLine(details.inNote, details.outNote),
    ];
  },
  send: (asked, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.ADD_WORK_SHIFT', { ...asked, Punches: newPunchesOf(details) }),
});
