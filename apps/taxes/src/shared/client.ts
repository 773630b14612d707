import { done, idsAsStrings, inLanguage, rows } from '@vandrel/framework/answers';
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
export const TAX_TASKS_CHANGED = 'vandrel.app.taxcenter.tasks.changed';
const change = { tells: TAX_TASKS_CHANGED };

/** What a call is for, as the firm’s logs group them. */
export const purposeHeaders = (name: string) => ({ headers: { 'x-vndl-bizpn': `TaxCenter:${name}` } });

const taxes = '/companytaxes-rem';
const company = `${taxes}/company/:caid` as const;
const quarter = `${company}/checklist/:year/:quarter` as const;

/** What a company has to settle with its tax offices. Nobody is asked for what they may not see: that is a 403. */
export const taxCenter = restService(
  'companytaxes',
  {
    tasks: rows(get<TaxTask>()(`${company}/tasks`)),
    upcomingDates: rows(get<UpcomingDate>()(`${company}/upcomingDates`, purposeHeaders('GetUpcomingTaxDates'))),

    occupations: rows(get<Occupation>()(`${taxes}/occupations`)),
    withoutCode: rows(get<WorkerWithoutCode>()(`${company}/workers/withoutOccupationCode`)),
    /** For all of them, or for nobody. Sent again, it changes nothing. */
    giveCode: done(patch<unknown, CodeGiven>()(`${company}/workers/occupationCode`, change)),

    withoutNumber: rows(get<WorkerWithoutNumber>()(`${company}/workers/withoutNumber`)),
    /** Whoever is reminded is asked for the number by email. */
    remind: done(put<unknown, { isOn: true }>()(`${company}/workers/:employeeId/numberReminder`, change)),

    penalties: rows(get<Penalty>()(`${company}/penalties?since=:since`, purposeHeaders('LoadPenalties')), 'penalties'),

    /** `quarter`: 1 to 4. */
    checklist: rows(get<ChecklistItem>()(quarter)),
    updateItem: done(put<unknown, { status: string }>()(`${quarter}/:itemName`, change)),
  },
  { ...inLanguage, ...idsAsStrings },
);
