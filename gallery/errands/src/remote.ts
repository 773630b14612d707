import { type Day, today } from '@vandrel/core/day';
import { done, inLanguage, rows, stored, textIds } from '@vandrel/framework/answers';
import { BaseDTO, contract } from '@vandrel/framework/contracts';
import { get, remote, restService } from '@vandrel/framework/rest-service';

/** Something that a company has to see to by a day. */
export interface Errand {
  /** None until it has been saved. */
  id?: string;
  title: string;
  due: Day;
  assignee?: Person;
  note: string;
  done: boolean;
  /** Of a new one: should the answer get lost, it is found by this. */
  requestId?: string;
}

export const isOverdue = ({ done, due }: Pick<Errand, 'done' | 'due'>) => !done && due < today();

export interface Person {
  weid: string;
  name: string;
}

/** Of the person the service takes the id only. */
type ErrandFields = Omit<Errand, 'assignee'> & { assigneeWeid?: string };

const fields = ['id', 'title', 'due', 'assigneeWeid', 'note', 'done', 'requestId'] as const;
const ErrandRecord = contract<ErrandFields>('com.vandrel.errands.dto.Errand', BaseDTO, fields);
const ErrandRequest = contract<{ caid: string; errand: unknown }>('com.vandrel.errands.dto.ErrandRequest', BaseDTO, ['caid', 'errand']);

const write = ({ caid }: { caid: string }, { id, title, due, assignee, note, done, requestId }: Errand) =>
  new ErrandRequest(caid, new ErrandRecord(id, title, due, assignee?.weid, note, done, requestId));

/** Whoever shows errands follows this. */
export const ERRANDS = 'vandrel.app.errands.changed';

export const errandService = restService(
  'tovlik.errands.remote.url',
  {
    all: rows(get<Errand>()('/errands-rem/company/:caid/errands', { retryCount: 1 })),
    people: rows(get<Person>()('/errands-rem/company/:caid/people', { retryCount: 1 })),
    save: stored(remote<Errand, Errand>()('/errands-rem/do/json/errandRemote/saveErrand', write, { tells: ERRANDS })),
    remove: done(remote<unknown, Errand>()('/errands-rem/do/json/errandRemote/deleteErrand', write, { tells: ERRANDS })),
  },
  { ...inLanguage, ...textIds },
);
