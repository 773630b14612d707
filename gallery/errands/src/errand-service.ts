import type { Day } from '@vandrel/core/day';
import {
  done,
  ensureDeleted,
  idsAsStrings,
  optionalRecord,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';

export interface Person {
  id: string;
  name: string;
}

export interface ErrandForm {
  title: string;
  due: Day;
  assignee?: Person;
  note: string;
  done: boolean;
}
/** A task that a company has to complete by a day. */
export interface Errand extends ErrandForm {
  id: string;
}

/** Fired after errands have changed. Lists of errands load again. */
export const ERRANDS = 'vandrel.app.errands.changed';
const change = { tells: ERRANDS };

const company = '/errands-rem/company/:caid';

export const errandService = restService(
  'tovlik.errands.remote.url',
  {
    all: rows(get<Errand>()(`${company}/errands`)),
    people: rows(get<Person>()(`${company}/people`)),
    /** If the response is lost, the `requestId` shows whether the errand was saved. */
    add: storedRecord(
      post<Errand, ErrandForm & { requestId: string }>()(`${company}/errands`, change),
    ),
    update: optionalRecord(put<Errand, ErrandForm>()(`${company}/errands/:id`, change)),
    remove: done(del()(`${company}/errands/:id`, change)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

/** Returns the current errand, or `undefined` if a colleague has deleted it. */
export const findErrand = async (caid: string, { id }: Errand): Promise<Errand | undefined> => {
  const errands = await errandService.all({ caid });
  return errands.find((one) => one.id === id);
};

export const deleteErrand = (caid: string, errand: Errand): Promise<void> =>
  ensureDeleted(errandService.remove({ caid, id: errand.id }), () => findErrand(caid, errand));
