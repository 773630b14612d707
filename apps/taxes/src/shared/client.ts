import { answers, withoutAnswer } from '@vandrel/framework/answers';
import { get, patch, put, restService } from '@vandrel/framework/rest-service';
import type {
  ChecklistItem,
  CodeGiven,
  Occupation,
  Penalty,
  TaxTask,
  UpcomingDate,
  WorkerWithoutCode,
  WorkerWithoutNumber,
} from './records';

/** Whoever shows what the tax offices still want follows this. */
export const TAX_TASKS = 'vandrel.app.taxcenter.tasks.changed';
const change = { tells: TAX_TASKS };

const taxes = '/companytaxes-rem';
const company = `${taxes}/company/:caid` as const;
const quarter = `${company}/checklist/:year/:quarter` as const;
const entry = 'companytaxes';

/** What a company has to settle with its tax offices. Nobody is asked for what they may not see: that is a 403. */
export const taxCenter = {
  ...restService(
    entry,
    {
      tasks: get<TaxTask[]>()(`${company}/tasks`),
      upcomingDates: get<UpcomingDate[]>()(`${company}/upcomingDates`),

      occupations: get<Occupation[]>()(`${taxes}/occupations`),
      withoutCode: get<WorkerWithoutCode[]>()(`${company}/workers/withoutOccupationCode`),
      withoutNumber: get<WorkerWithoutNumber[]>()(`${company}/workers/withoutNumber`),

      /** Nothing found has no `content`. */
      penalties: get<{ content?: { penalties?: Penalty[] } }>()(`${company}/penalties?since=:since`),

      /** `quarter`: 1 to 4. */
      checklist: get<ChecklistItem[]>()(quarter),
    },
    answers,
  ),
  ...restService(
    entry,
    {
      /** For all of them, or for nobody. Sent again, it changes nothing. */
      giveCode: patch<unknown, CodeGiven>()(`${company}/workers/occupationCode`, change),
      /** Whoever is reminded is asked for the number by email, once. */
      remind: put<unknown, { isOn: true }>()(`${company}/workers/:employeeId/numberReminder`, change),
      updateItem: put<unknown, { status: string }>()(`${quarter}/:itemName`, change),
    },
    withoutAnswer,
  ),
};
