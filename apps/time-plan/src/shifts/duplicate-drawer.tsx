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
import { dayIn, startOf, withoutZone } from '@vandrel/time/clock';
import { employmentStatuses, statusCodes } from '@vandrel/time/codes';
import type { UserId } from '@vandrel/time/records';
import type { ScheduleEmployee, ScheduleShift } from '@vandrel/time/schedule';
import { readEmployees, sortedByName } from '@vandrel/time/schedule-client';
import { readShifts } from '@vandrel/time/shift-entry';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { IdempotentCopy } from './idempotent-copy';
import { isToldAtOnce, notifyAndReload } from './notify';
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

/**
 * Returns the days to which the shift can be copied: up to two weeks after the shift, or after
 * today if it is over. The same employee can't get it twice on one day.
 */
function daysFor({ StartDateTime }: ScheduleShift, isSameEmployee: boolean, now: Day): Day[] {
  const [, first] = [dayIn(StartDateTime), now].sort();
  return daysFrom(addDays(first!, isSameEmployee ? 1 : 0), addDays(first!, daysAhead));
}

/** Copies a shift to other days of the same employee, or to other employees. */
function copyShift(
  account: TimeAccount,
  shift: ScheduleShift,
  people: readonly UserId[],
  days: readonly Day[],
  once: IdempotentCopy,
) {
  const change = {
    ScheduleId: shift.ScheduleID,
    DestinationUserIDs: people,
    DestinationDates: days.map(startOf),
  };
  const send = (requestId: string) =>
    account.call('ADMIN.SCHEDULE.SCHEDULEINFO.DUPLICATE_SHIFT', change, { requestId });
  const starts = days.map((day) => `${day}${withoutZone(shift.StartDateTime).slice(10)}`).sort();
  const count = async () => {
    const during = { from: dayIn(starts[0]!), to: dayIn(starts.at(-1)!) };
    const found = await readShifts(account, people.length > 0 ? people : [shift.UserID], during);
    return found.filter(({ StartDateTime }) => starts.includes(withoutZone(StartDateTime))).length;
  };
  return once.copy({ people, days }, { send, count });
}

function duplicating() {
  const once = new IdempotentCopy();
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
      const chosen = sortedByName(people.map(({ employee }) => employee)).map(
        ({ UserID }) => UserID,
      );
      shiftAnalytics.saveDays(isSameEmployee);
      if (!isSameEmployee) shiftAnalytics.savePeople(isSearching);
      try {
        await copyShift(account, selectedShiftData, chosen, days, once);
      } catch (error) {
        if (error instanceof TimeRefusal) shiftAnalytics.saveCopy(isSameEmployee, chosen.length);
        // A colleague may have changed or deleted the shift, so the schedule is loaded again.
        void shiftDrawerContext.reloadShiftDataAndRefreshGrid();
        throw explained(error);
      }
      shiftAnalytics.saveCopy(isSameEmployee, chosen.length);
      void notifyAndReload(shiftDrawerContext, days, chosen);
    },
    toast: () =>
      isToldAtOnce()
        ? undefined
        : ('vandrel.app.time.admin.drawers.AdminScheduleDrawers.DuplicateShiftDrawer.toast.success' satisfies Key),
    onLeft: ({ cause }, { isSameEmployee }) => {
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
function explained(error: unknown): unknown {
  if (
    !(error instanceof TimeRefusal) ||
    error.statusCode !== statusCodes.INVALID_ORG_LEVELS_SELECTED
  )
    return error;
  const { LaborLevelEndDate: end } = error.answer as { LaborLevelEndDate?: string };
  if (!end) return error;
  return objection('vandrel.app.time.admin.shift.copy.unitEnded', dates.day(dayIn(end)));
}

export const DuplicateShiftDrawer = observer(function DuplicateShiftDrawer() {
  const { edit, search } = useController(duplicating);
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

type Editing = ReturnType<typeof duplicating>['edit'];

const Days = observer(function Days({ edit }: { edit: Editing }) {
  const text = useText<Key>();
  const dates = useDates();
  const { isSameEmployee, shiftDrawerContext } = edit.context!;
  const { days } = edit.value!;
  const [hasHint, setHint] = useState(true);
  const closeHint = () => {
    shiftAnalytics.closeHint(isSameEmployee);
    setHint(false);
  };
  const change = (day: Day, isIn: boolean) => {
    if (days.length === 0) shiftAnalytics.openDays(isSameEmployee);
    edit.change({ days: isIn ? [...days, day].sort() : days.filter((one) => one !== day) });
  };
  const reset = () => {
    shiftAnalytics.resetDays(isSameEmployee);
    edit.change({ days: [] });
  };
  const picker =
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftDrawer.datePicker.shiftDate';
  return (
    <>
      {hasHint && (
        <QelAlert
          status="INFORMATION"
          text="vandrel.app.time.admin.shift.copy.hint"
          onDismiss={closeHint}
        />
      )}
      <div>
        <fieldset className="shift-days">
          <legend>{text(`${picker}.label`)}</legend>
          {daysFor(shiftDrawerContext.selectedShiftData, isSameEmployee, today()).map((day) => (
            <QelCheck
              key={day}
              name={day}
              label={dates.day(day, 'shortWeekday')}
              value={days.includes(day)}
              onChange={(isIn) => change(day, isIn)}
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
  const load = async () => {
    const everybody = {
      SelectedEmploymentStatuses: [employmentStatuses.ACTIVE],
      SelectedTemplateIDs: [],
      SelectedOrganizationIDs: [],
    };
    const found = await readEmployees(account, { ...everybody, ReturnHomeOrgs: true });
    const isOwn = ({ UserID }: ScheduleEmployee) => UserID === selectedShiftData.UserID;
    return [...found.filter(isOwn), ...found.filter((one) => !isOwn(one))].map(
      (employee): Candidate => {
        const { UserID, FirstName, LastName, EmpIdentifier, HomeOrgDisplayName } = employee;
        const detail = [EmpIdentifier && `ID ${EmpIdentifier}`, HomeOrgDisplayName]
          .filter(Boolean)
          .join(' - ');
        return {
          id: `${UserID}`,
          name: lastNameFirst(LastName, FirstName),
          detail: isOwn(employee) ? text('vandrel.app.time.admin.shift.copy.own') : detail,
          isDisabled: isOwn(employee),
          employee,
        };
      },
    );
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
