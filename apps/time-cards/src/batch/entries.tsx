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
  newEntryFields,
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

const textPrefix = 'vandrel.app.time.batch';
const testIdPrefix = 'vandrel.app.time.timecard.batchaction';

/**
 * Neutral default times. The usual hours of a single employee don't fit a change for many
 * employees.
 */
const usualHours = { DefaultStart: '2000-01-01T09:00:00', DefaultShiftLengthSecs: 8 * 3600 };

/** The same for all actions that add entries. */
const sharedOptions = {
  ...forChosenPeople,
  isFor: ({ access }: ManyPeopleEnvironment) => rightsIn(access).section('TIMECARD').add,
  load: readOptions,
} as const;

type EntryProps = DetailsProps<EntryFields, CardOptions>;

/**
 * Used by all entry forms. Closed time cards don't lock the fields, because only some employees may
 * have them. The review step names these employees.
 */
function useEntryFormProps({ edit, details, options: { levels, loadLevels }, host }: EntryProps) {
  useEffect(loadLevels, [loadLevels]);
  const rules = { ...detailsRights(host.access), locks: {} };
  return {
    edit,
    fields: details,
    rules,
    preference: host.preference,
    levels,
    testId: `${testIdPrefix}.entry`,
  };
}
const PunchFields = (props: EntryProps) => <PunchForm {...useEntryFormProps(props)} />;
const WorkFields = (props: EntryProps) => <EntryForm {...useEntryFormProps(props)} types={[]} />;
const TimeOffFields = (props: EntryProps) => (
  <TimeOffForm
    {...useEntryFormProps(props)}
    types={props.options.NonWorkTypes.map((type) => ({
      ...type,
      PayTypeWithBalance: type.PayTypeName,
    }))}
  />
);

export const addPunch = manyAction<EntryFields, CardOptions>({
  ...sharedOptions,
  title: `${textPrefix}.punch`,
  text: `${textPrefix}.punch.text`,
  doneText: `${textPrefix}.punch.done`,
  icon: 'cross-plus',
  testId: `${testIdPrefix}.addpunch`,
  initialDetails: (_, { now }) => ({ ...newEntryFields(dayIn(now), usualHours), outTime: '' }),
  Fields: PunchFields,
  firstChangedMoment: (details) => punchesOf(details)[0]!.TransactionLocalDateTime,
  reviewLines: (details, options, { preference }) => {
    const { TransactionLocalDateTime: at, TransactionType } = punchesOf(details)[0]!;
    return [
      [`${textPrefix}.type`, punchName(TransactionType)],
      dayReviewLine(details.inDay),
      [`${textPrefix}.time`, displayTime(at, preference)],
      placeReviewLine(details, options),
      noteReviewLine(details.inNote),
    ];
  },
  send: (request, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.ADD_PUNCH', { ...request, Punch: punchesOf(details)[0]! }),
});

export const addNonWorkShift = manyAction<EntryFields, CardOptions>({
  ...sharedOptions,
  title: `${textPrefix}.nonWork`,
  text: `${textPrefix}.nonWork.text`,
  doneText: `${textPrefix}.nonWork.done`,
  icon: 'calendar-event',
  testId: `${testIdPrefix}.addnonworkshift`,
  // No type is preselected, because time off can reduce the balance of every chosen employee.
  initialDetails: (_, { now }) => ({ ...newEntryFields(dayIn(now), usualHours), payType: noType }),
  Fields: TimeOffFields,
  firstChangedMoment: (details) => nonWorkOf(details).ActualDateTimeIn,
  daysOff: ({ inDay }) => [inDay],
  reviewLines: (details, options, { preference }) => {
    const { ActualDateTimeIn: begin, ActualDateTimeOut: end } = nonWorkOf(details);
    return [
      [
        `${textPrefix}.type`,
        options.NonWorkTypes.find(({ PayTypeId }) => PayTypeId === details.payType)?.PayTypeName,
      ],
      dayReviewLine(details.inDay),
      [`${textPrefix}.time`, displayTimes(begin, end, preference)],
      placeReviewLine(details, options),
      noteReviewLine(details.inNote),
    ];
  },
  send: (request, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.ADD_NON_WORK_SHIFT', { ...request, Entry: nonWorkOf(details) }),
});

export const addWorkShift = manyAction<EntryFields, CardOptions>({
  ...sharedOptions,
  title: `${textPrefix}.work`,
  text: `${textPrefix}.work.text`,
  doneText: `${textPrefix}.work.done`,
  icon: 'time-repeat',
  testId: `${testIdPrefix}.addworkshift`,
  initialDetails: (_, { now }) => newEntryFields(dayIn(now), usualHours),
  proposed: endProposal,
  Fields: WorkFields,
  firstChangedMoment: (details) =>
    newPunchesOf(details)
      .map((punch) => punch.TransactionLocalDateTime)
      .sort()[0]!,
  reviewLines: (details, options, { preference }) => {
    const [inPunch, outPunch] = punchesOf(details);
    const begin = inPunch!.TransactionLocalDateTime;
    const end = outPunch?.TransactionLocalDateTime;
    const repeatedOn = repeatedDays(details.inDay, details);
    return [
      dayReviewLine(details.inDay),
      [
        `${textPrefix}.time`,
        end ? displayTimes(begin, end, preference) : displayTime(begin, preference),
      ],
      [
        `${textPrefix}.repeated`,
        repeatedOn.map((day) => dates.day(day, 'shortWeekday')).join('; '),
      ],
      placeReviewLine(details, options),
      noteReviewLine(details.inNote, details.outNote),
    ];
  },
  send: (request, details, _, { account }) =>
    account.call('ADMIN.BATCHACTION.ADD_WORK_SHIFT', {
      ...request,
      Punches: newPunchesOf(details),
    }),
});
