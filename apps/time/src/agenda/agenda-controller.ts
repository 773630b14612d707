import { addDays, today } from '@vandrel/core/day';
import { Load } from '@vandrel/framework/load';
import { measured } from '@vandrel/framework/measured';
import type { TimeAccount } from '@vandrel/time/account';
import { endOf, now } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { type Plan, shiftPlans, timeOffPlans } from '@vandrel/time/schedules';
import { agendaAnalytics, countsOf } from './agenda-analytics';

const otherUnits = '#9b9b9b';
const days = 6;

/** The shifts and days off of the next week, and what of yesterday still lasts. */
async function loadAgenda(account: TimeAccount) {
  const present = now();
  const range = { StartDate: `${addDays(today(), -1)}${present.slice(10)}`, EndDate: endOf(addDays(today(), days)) };
  const [calendar, schedule, preference, features] = await Promise.all([
    account.call('EMPLOYEE.EMPLOYEECALENDAR.GET_EMPLOYEE_CALENDAR', range),
    account.call('EMPLOYEE.SCHEDULE.GET_EMPLOYEE_SCHEDULE', range),
    account.preference(),
    account.features(),
  ]);
  // Where companies choose these colors anew, the old ones mean nothing.
  const colorOf = ({ color }: Plan) => (features.has('UPDATEORGANIZATIONCOLORS') ? otherUnits : (color ?? otherUnits));
  const shifts = shiftPlans(schedule.value).map((shift) => ({ ...shift, color: colorOf(shift) }));
  const isToCome = ({ end }: Plan) => end.slice(0, 19) >= present;
  const events = [...shifts, ...timeOffPlans(calendar)].filter(isToCome).sort((one, other) => one.start.localeCompare(other.start));
  return { events, preference };
}

const record = { category: 'TimeApp', tags: ['employee', 'agenda load'] };

export class AgendaController {
  readonly agenda = new Load(() => this.load());

  constructor(private readonly account: TimeAccount) {}

  connect() {
    void measured('Load [TimeApp Agenda]', record, this.agenda.run);
    return [onNotice('MY_PLANS_CHANGED', () => void this.agenda.again()), this.agenda.end];
  }

  private async load() {
    try {
      const found = await loadAgenda(this.account);
      agendaAnalytics.trackTileLoadMyAgenda('Success', countsOf(found.events));
      return found;
    } catch (error) {
      agendaAnalytics.trackTileLoadMyAgenda('Fail', countsOf([]));
      throw error;
    }
  }
}
