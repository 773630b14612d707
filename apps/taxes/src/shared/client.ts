import { done, idsAsStrings, rows, textsInUserLanguage } from '@vandrel/framework/answers';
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

/** Fired after tax tasks have changed. Lists of tasks load again. */
export const TAX_TASKS_CHANGED = 'vandrel.app.taxcenter.tasks.changed';
const change = { tells: TAX_TASKS_CHANGED };

/** Returns the header that names the purpose of a request. The firm's logs are grouped by it. */
export const purposeHeaders = (name: string) => ({
  headers: { 'x-vndl-bizpn': `TaxCenter:${name}` },
});

const taxes = '/companytaxes-rem';
const company = `${taxes}/company/:caid` as const;
const quarter = `${company}/checklist/:year/:quarter` as const;

/** The service for the company's tax tasks. It answers 403 if the user may not see the data. */
export const taxCenter = restService(
  'companytaxes',
  {
    tasks: rows(get<TaxTask>()(`${company}/tasks`)),
    upcomingDates: rows(
      get<UpcomingDate>()(`${company}/upcomingDates`, purposeHeaders('GetUpcomingTaxDates')),
    ),

    occupations: rows(get<Occupation>()(`${taxes}/occupations`)),
    withoutCode: rows(get<WorkerWithoutCode>()(`${company}/workers/withoutOccupationCode`)),
    /**
     * Gives the code to all of these workers, or to none of them. It is safe to repeat the request.
     */
    giveCode: done(patch<unknown, CodeGiven>()(`${company}/workers/occupationCode`, change)),

    withoutNumber: rows(get<WorkerWithoutNumber>()(`${company}/workers/withoutNumber`)),
    /** Sends the worker an email that asks for their number. */
    remind: done(
      put<unknown, { isOn: true }>()(`${company}/workers/:employeeId/numberReminder`, change),
    ),

    penalties: rows(
      get<Penalty>()(`${company}/penalties?since=:since`, purposeHeaders('LoadPenalties')),
      'penalties',
    ),

    /** `quarter` is a number from 1 to 4. */
    checklist: rows(get<ChecklistItem>()(quarter)),
    updateItem: done(put<unknown, { status: string }>()(`${quarter}/:itemName`, change)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
