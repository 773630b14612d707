import type { Day } from '@vandrel/core/day';
import { done, ensureDeleted, idsAsStrings, inLanguage, optionalRecord, rows, storedRecord } from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';

export interface Person {
  id: string;
  name: string;
}

/** What somebody enters. */
export interface ErrandForm {
  title: string;
  due: Day;
  assignee?: Person;
  note: string;
  done: boolean;
}
/** Something that a company has to see to by a day. */
export interface Errand extends ErrandForm {
  id: string;
}

/** Whoever shows errands follows this. */
export const ERRANDS = 'vandrel.app.errands.changed';
const change = { tells: ERRANDS };

const company = '/errands-rem/company/:caid';

export const errandService = restService(
  'tovlik.errands.remote.url',
  {
    all: rows(get<Errand>()(`${company}/errands`)),
    people: rows(get<Person>()(`${company}/people`)),
    /** Should the answer get lost, it is found by its `requestId`. */
    add: storedRecord(post<Errand, ErrandForm & { requestId: string }>()(`${company}/errands`, change)),
    update: optionalRecord(put<Errand, ErrandForm>()(`${company}/errands/:id`, change)),
    remove: done(del()(`${company}/errands/:id`, change)),
  },
  { ...inLanguage, ...idsAsStrings },
);

/** As it is by now; nothing where a colleague has deleted it. */
export const findErrand = async (caid: string, { id }: Errand): Promise<Errand | undefined> =>
  (await errandService.all({ caid })).find((one) => one.id === id);

export const deleteErrand = (caid: string, errand: Errand): Promise<void> =>
  ensureDeleted(errandService.remove({ caid, id: errand.id }), () => findErrand(caid, errand));
