import './scheduler.css';
import { addDays } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { timeAccount } from '@vandrel/time/account';
import { openTab } from '@vandrel/time/admin-stage';
import { dayIn, displayTimes, withoutZone } from '@vandrel/time/clock';
import { employmentStatuses } from '@vandrel/time/codes';
import { onNotice } from '@vandrel/time/notices';
import type { TimePerson, WallClock } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import {
  daysOffIn,
  getUpcomingTimeOffRequests,
  readEmployees,
} from '@vandrel/time/schedule-client';
import { readShifts } from '@vandrel/time/shift-entry';
import { isAwayOrPending, isUndecided } from '@vandrel/time/time-off-status';
import { visibleRowCounts } from '@vandrel/time/visible-row-counts';
import { sortBy } from 'es-toolkit';
import type { CSSProperties } from 'react';
import { timeOffEntryOf } from '../schedule/entries';
import { shiftColor } from '../schedule/shift-color';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.scheduler.team';
/** The largest number of shifts, and of absences. The tile has room for some of both. */
const mostRows = 4;

/** Administrators with full access have no team of their own, so they don't get this tile. */
async function leadsTeam(company: ClientSelectionItem): Promise<boolean> {
  const access = await timeAccount(company).access();
  return !access.HasFullAccess && rightsIn(access).section('SCHEDULES_VISUALSCHEDULER').view;
}

async function readTeam(company: ClientSelectionItem) {
  const account = timeAccount(company);
  const everybody = {
    SelectedTemplateIDs: [],
    SelectedEmploymentStatuses: [employmentStatuses.ACTIVE],
    SelectedOrganizationIDs: [],
  };
  const [preference, now, people, upcomingTimeOff] = await Promise.all([
    account.preference(),
    account.now(),
    readEmployees(account, everybody),
    getUpcomingTimeOffRequests(account, { PageSize: mostRows, DirectReportsOnly: true }),
  ]);
  const days = { from: dayIn(now), to: addDays(dayIn(now), 1) };
  const ids = people.map(({ UserID }) => UserID);
  const shifts = ids.length > 0 ? await readShifts(account, ids, days) : [];
  const upcomingShifts = shifts.filter(({ EndDateTime }) => withoutZone(EndDateTime) > now);
  const peopleById = new Map(people.map((person) => [person.UserID, person]));
  return {
    preference,
    shifts: sortBy(upcomingShifts, ['StartDateTime'])
      .slice(0, mostRows)
      .map((shift) => ({ shift, person: peopleById.get(shift.UserID) })),
    daysOff: daysOffIn(upcomingTimeOff).filter(({ StatusType }) => isAwayOrPending(StatusType)),
  };
}

const nameOf = (person?: TimePerson) =>
  person ? standardFormatName(person.FirstName, person.LastName) : '';

/** The dashboard tile for team leaders. It shows who works next and who will be away. */
export function TeamTile() {
  const text = useText<Key>();
  const dates = useDates();
  const team = useTile({
    canDisplay: leadsTeam,
    load: readTeam,
    onChange: (changed) => onNotice('TIME_OFF_CHANGED', changed),
  });
  if (!team) return null;
  const { preference, shifts, daysOff } = team;
  const [shiftCount, dayOffCount] = visibleRowCounts(shifts.length, daysOff.length);
  const when = (start: WallClock, end: WallClock) => (
    <small>
      {dates.day(dayIn(start), 'shortWeekday')}
      <br />
      {displayTimes(start, end, preference)}
    </small>
  );
  return (
    <QelCard
      autoId="TAAMyTeamSchedule"
      header={textPrefix}
      description={shifts.length + daysOff.length === 0 && `${textPrefix}.none`}
      actions={
        <QelButton
          kind="tertiary"
          text={`${textPrefix}.open`}
          onClick={() => openTab('SCHEDULES')}
        />
      }
    >
      <QelCardList>
        {shifts.slice(0, shiftCount).map(({ shift, person }) => (
          <QelRow key={`${shift.ScheduleID}`} onOpen={() => openTab('SCHEDULES')}>
            <span
              className="scheduler-team"
              style={{ '--shift': shiftColor(shift.ColorCode) } as CSSProperties}
            >
              <strong>{nameOf(person)}</strong>
              <small>{shift.LLDetailDisplayName}</small>
            </span>
            {when(shift.StartDateTime, shift.EndDateTime)}
          </QelRow>
        ))}
        {daysOff.slice(0, dayOffCount).map((day) => (
          <QelRow
            key={`off${day.TimeOffRequestDetailID}-${day.StartDateTime}`}
            onOpen={() => openTab('TIME_OFF')}
          >
            <QelIcon name="quon-i-building-officearrow-01" />
            <span className="scheduler-team">
              <strong>{nameOf(day)}</strong>
              <small>
                {isUndecided(day.StatusType)
                  ? text(`${textPrefix}.requested`, day.PayTypeName)
                  : day.PayTypeName}
              </small>
            </span>
            {when(day.StartDateTime, timeOffEntryOf(day).end)}
          </QelRow>
        ))}
      </QelCardList>
    </QelCard>
  );
}
