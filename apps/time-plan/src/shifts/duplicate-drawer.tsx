import './shifts.css';
import { addDays, type Day, daysFrom, today } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { dates, useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck } from '@vandrel/framework/kit/field';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { useText } from '@vandrel/framework/locale';
import { type TimeAccount, TimeRefusal } from '@vandrel/time/account';
import { dayIn, dayStartWallClock, withoutZone } from '@vandrel/time/clock';
import { employmentStatuses, serviceStatusCodes } from '@vandrel/time/codes';
import type { UserId } from '@vandrel/time/records';
import type { ScheduleEmployee, ScheduleShift } from '@vandrel/time/schedule';
import { readEmployees, sortedByName } from '@vandrel/time/schedule-client';
import { readShifts } from '@vandrel/time/shift-entry';
import { compact, partition } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { IdempotentCopy } from './idempotent-copy';
import { isNotifiedImmediately, notifyAndReload } from './notify';
import { shiftAnalytics } from './shift-analytics';
import type { DuplicateShiftDrawerContext } from './shift-context';
import type { Key } from './texts/en';

interface Candidate extends PickedPerson {
  employee: ScheduleEmployee;
}
interface Copies {
  days: readonly Day[];
  people: readonly Candidate[];
}

const daysAhead = 14;
const copiedToast =
  'vandrel.app.time.admin.drawers.AdminScheduleDrawers.DuplicateShiftDrawer.toast.success' satisfies Key;

/**
 * Returns the days to which the shift can be copied: up to two weeks after the shift, or after
 * today if it is over. The same employee can't get it twice on one day.
 */
function daysFor(
  { StartDateTime }: ScheduleShift,
  { isSameEmployee }: { isSameEmployee: boolean },
): Day[] {
  const shiftDay = dayIn(StartDateTime);
  const now = today();
  const isOver = shiftDay < now;
  const start = isOver ? now : shiftDay;
  const first = isSameEmployee ? addDays(start, 1) : start;
  return daysFrom(first, addDays(start, daysAhead));
}

/** Copies a shift to other days of the same employee, or to other employees. */
function copyShift(
  account: TimeAccount,
  shift: ScheduleShift,
  people: readonly UserId[],
  days: readonly Day[],
  idempotentCopy: IdempotentCopy,
) {
  const change = {
    ScheduleId: shift.ScheduleID,
    DestinationUserIDs: people,
    DestinationDates: days.map(dayStartWallClock),
  };
  const send = (requestId: string) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT', change, { requestId });
  const count = async () => {
    const startTime = withoutZone(shift.StartDateTime).slice(10);
    const copyStarts = days.map((day) => `${day}${startTime}`);
    const sortedDays = days.toSorted();
    const copiedDays = { from: sortedDays[0]!, to: sortedDays.at(-1)! };
    const owners = people.length > 0 ? people : [shift.UserID];
    const shifts = await readShifts(account, owners, copiedDays);
    const copies = shifts.filter(({ StartDateTime }) =>
      copyStarts.includes(withoutZone(StartDateTime)),
    );
    return copies.length;
  };
  return idempotentCopy.copy({ people, days }, { send, count });
}

function duplicateShiftDrawer() {
  const idempotentCopy = new IdempotentCopy();
  let isSearching = false;
  /** Analytics gets an event when the user starts or clears a search. */
  const search = (text: string) => {
    if (isSearching === (text !== '')) return;
    isSearching = text !== '';
    shiftAnalytics.searchPeople(isSearching);
  };
  const edit = new EditDrawer<Copies, DuplicateShiftDrawerContext>({
    open: ({ isSameEmployee }): Copies => {
      if (!isSameEmployee) shiftAnalytics.openPeople();
      return { days: [], people: [] };
    },
    save: async ({ days, people }, { isSameEmployee, shiftDrawerContext }) => {
      const { account, selectedShiftData } = shiftDrawerContext;
      const employees = sortedByName(people.map(({ employee }) => employee));
      const userIds = employees.map(({ UserID }) => UserID);
      shiftAnalytics.saveDays(isSameEmployee);
      if (!isSameEmployee) shiftAnalytics.savePeople(isSearching);
      try {
        await copyShift(account, selectedShiftData, userIds, days, idempotentCopy);
      } catch (error) {
        if (error instanceof TimeRefusal) shiftAnalytics.saveCopy(isSameEmployee, userIds.length);
        // A colleague may have changed or deleted the shift, so the schedule is loaded again.
        void shiftDrawerContext.reloadShiftDataAndRefreshGrid();
        throw withUnitEnd(error);
      }
      shiftAnalytics.saveCopy(isSameEmployee, userIds.length);
      void notifyAndReload(shiftDrawerContext, days, userIds);
    },
    // Notifying the employees shows its own toast.
    toast: () => (isNotifiedImmediately() ? undefined : copiedToast),
    onLeave: ({ cause }, { isSameEmployee }) => {
      if (cause !== 'cancel') return;
      if (edit.value!.days.length > 0) shiftAnalytics.cancelDays(isSameEmployee);
      if (!isSameEmployee) shiftAnalytics.cancelPeople(isSearching);
      shiftAnalytics.cancelCopy(isSameEmployee);
    },
  });
  return { edit, search, connect: edit.connect };
}

/**
 * The department may end before the chosen day. The service sends its last day, which the message
 * names.
 */
function withUnitEnd(error: unknown): unknown {
  if (!(error instanceof TimeRefusal)) return error;
  if (error.statusCode !== serviceStatusCodes.INVALID_ORG_LEVELS_SELECTED) return error;
  const { LaborLevelEndDate: end } = error.answer as { LaborLevelEndDate?: string };
  if (!end) return error;
  return objection('vandrel.app.time.admin.shift.copy.unitEnded', dates.day(dayIn(end)));
}

export const DuplicateShiftDrawer = observer(function DuplicateShiftDrawer() {
  const { edit, search } = useController(duplicateShiftDrawer);
  const { isSameEmployee = true, shiftDrawerContext } = edit.context ?? {};
  const { days = [], people = [] } = edit.value ?? {};
  const { FirstName = '', LastName = '' } = shiftDrawerContext?.selectedUser ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={`vandrel.app.time.admin.shift.copy${isSameEmployee ? 'Days' : 'People'}` satisfies Key}
      subtitle={lastNameFirst(LastName, FirstName)}
      save="vandrel.app.time.admin.shift.copy"
      canSave={days.length > 0 && (isSameEmployee || people.length > 0)}
    >
      {() => (
        <div className="shift-form">
          <Days edit={edit} />
          {!isSameEmployee && <People edit={edit} onSearch={search} />}
        </div>
      )}
    </EditDrawerFrame>
  );
});

type Editing = ReturnType<typeof duplicateShiftDrawer>['edit'];

const Days = observer(function Days({ edit }: { edit: Editing }) {
  const text = useText<Key>();
  const dates = useDates();
  const { isSameEmployee, shiftDrawerContext } = edit.context!;
  const { days } = edit.value!;
  const [isHintShown, setHintShown] = useState(true);
  const closeHint = () => {
    shiftAnalytics.closeHint(isSameEmployee);
    setHintShown(false);
  };
  const changeDay = (day: Day, isChosen: boolean) => {
    if (days.length === 0) shiftAnalytics.openDays(isSameEmployee);
    const otherDays = days.filter((one) => one !== day);
    edit.change({ days: isChosen ? [...otherDays, day].sort() : otherDays });
  };
  const reset = () => {
    shiftAnalytics.resetDays(isSameEmployee);
    edit.change({ days: [] });
  };
  const picker =
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftDrawer.datePicker.shiftDate';
  return (
    <>
      {isHintShown && (
        <QelAlert
          status="INFORMATION"
          text="vandrel.app.time.admin.shift.copy.hint"
          onDismiss={closeHint}
        />
      )}
      <div>
        <fieldset className="shift-days">
          <legend>{text(`${picker}.label`)}</legend>
          {daysFor(shiftDrawerContext.selectedShiftData, { isSameEmployee }).map((day) => (
            <QelCheck
              key={day}
              name={day}
              label={dates.day(day, 'shortWeekday')}
              value={days.includes(day)}
              onChange={(isChosen) => changeDay(day, isChosen)}
            />
          ))}
        </fieldset>
        {days.length > 0 && (
          <p role="status">
            {text(`${picker}.daysSelected.label`, days.length)}{' '}
            <QelButton
              kind="tertiary"
              size="small"
              text="vandrel.app.time.admin.shift.copy.reset"
              onClick={reset}
            />
          </p>
        )}
      </div>
    </>
  );
});

const People = observer(function People({
  edit,
  onSearch,
}: {
  edit: Editing;
  onSearch(text: string): void;
}) {
  const text = useText<Key>();
  const { account, selectedShiftData } = edit.context!.shiftDrawerContext;
  const hasShift = ({ UserID }: ScheduleEmployee) => UserID === selectedShiftData.UserID;
  const candidateOf = (employee: ScheduleEmployee): Candidate => {
    const { UserID, FirstName, LastName, EmpIdentifier, HomeOrgDisplayName } = employee;
    const number = EmpIdentifier && `ID ${EmpIdentifier}`;
    const detail = compact([number, HomeOrgDisplayName]).join(' - ');
    return {
      id: `${UserID}`,
      name: lastNameFirst(LastName, FirstName),
      detail: hasShift(employee) ? text('vandrel.app.time.admin.shift.copy.own') : detail,
      isDisabled: hasShift(employee),
      employee,
    };
  };
  const load = async () => {
    const employees = await readEmployees(account, {
      SelectedEmploymentStatuses: [employmentStatuses.ACTIVE],
      SelectedTemplateIDs: [],
      SelectedOrganizationIDs: [],
      ReturnHomeOrgs: true,
    });
    const [owner, others] = partition(employees, hasShift);
    return [...owner, ...others].map(candidateOf);
  };
  return (
    <div
      onInput={({ target }) =>
        target instanceof HTMLInputElement && target.type === 'search' && onSearch(target.value)
      }
    >
      <PersonPicker
        {...edit.field('people')}
        multiple
        label="vandrel.app.time.admin.shift.copy.people"
        load={load}
        empty={<QelEmptyStateMessage title="vandrel.app.time.admin.shift.copy.nobody" />}
      />
    </div>
  );
});
