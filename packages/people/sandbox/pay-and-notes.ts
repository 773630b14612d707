import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { remove } from 'es-toolkit';
import type { PersonPay, ScheduledEntry, WorkerNote } from '../src/records/records';
import { numberOf } from './facts';
import { refuseWith } from './messages';
import { about, answer } from './personal';
import { type AskedHere, isOwn, rightOf } from './rights';

/** Some have drawn a part of their pay before payday, and pay it back with the next ones. */
const componentsOf = (person: Person): NonNullable<PersonPay['earnedWageComponents']> =>
  person.pay.type !== 'contractor' && numberOf(person) % 4 === 0 ? [{ workerPcId: `EW${person.workerId}`, name: 'Payactiv' }] : [];

const seesPay = (asked: AskedHere, person: Person) => {
  const { visible, masked, partialMask } = rightOf(asked, 'V1_PAYRATE_SALARY_AMOUNTS');
  return isOwn(asked, person) || (visible && !masked && !partialMask);
};

const payTypes = { hourly: 'HOURLY', salary: 'SALARY', contractor: 'CONTRACTOR' } as const;

export const pay: Routes<'people'> = {
  'GET /party-rem/companies/:caid/people/:weid/pay': about((asked, person) => {
    if (!seesPay(asked, person)) return refuse(403);
    const { lastRaise, nextRaise } = asked.book.factsOf(person);
    return answer<PersonPay>({
      payType: payTypes[person.pay.type],
      rate: person.pay.rate || undefined,
      lastRaiseDate: lastRaise,
      nextRaiseDate: nextRaise,
      earnedWageComponents: componentsOf(person),
    });
  }),
  'GET /party-rem/companies/:caid/people/:weid/pay-components/:workerPcId/scheduled-entries': about((asked, person) => {
    const { world, company, parameters, book } = asked;
    if (!seesPay(asked, person)) return refuse(403);
    if (!componentsOf(person).some(({ workerPcId }) => workerPcId === parameters['workerPcId'])) return refuse(404);
    const { payPeriods } = world.book('payroll', company);
    const paydays = payPeriods.filter(({ frequencyType }) => frequencyType).map(({ checkDate }) => checkDate.day);
    return answer(
      paydays.filter((day) => day >= book.today).map((payDate, at): ScheduledEntry => ({ payDate, amount: at === 0 ? '60.00' : '35.00' })),
    );
  }),
};

const longest = 2000;
/** Given for what payroll shows of them, too. */
const noteRight = 'PAYROLL_WORKER_NOTES';

const withText = (handle: (asked: AskedHere, person: Person, text: string) => unknown) =>
  about((asked, person) => {
    if (!rightOf(asked, noteRight).enableFull) return refuse(403);
    const text = `${asked.body?.text ?? ''}`.trim();
    return text && text.length <= longest ? handle(asked, person, text) : refuseWith('PEOPLE108', asked);
  });

const signed = ({ book, user }: AskedHere, text: string): Omit<WorkerNote, 'id'> => ({
  text,
  author: `${user.firstName} ${user.lastName}`,
  date: book.today,
});

export const notes: Routes<'people'> = {
  'GET /party-rem/companies/:caid/people/:weid/notes': about((asked, person) =>
    rightOf(asked, noteRight).visible ? answer<WorkerNote[]>(asked.book.notesOf(person.weid)) : refuse(403),
  ),
  'POST /party-rem/companies/:caid/people/:weid/notes': withText((asked, person, text) => {
    const all = asked.book.notesOf(person.weid);
    all.unshift({ id: crypto.randomUUID(), ...signed(asked, text) });
    return answer<WorkerNote[]>(all);
  }),
  'PUT /party-rem/companies/:caid/people/:weid/notes/:noteId': withText((asked, person, text) => {
    const all = asked.book.notesOf(person.weid);
    const note = all.find(({ id }) => id === asked.parameters['noteId']);
    if (!note) return refuse(404);
    Object.assign(note, signed(asked, text));
    return answer<WorkerNote[]>(all);
  }),
  'DELETE /party-rem/companies/:caid/people/:weid/notes/:noteId': about((asked, person) => {
    if (!rightOf(asked, noteRight).enableFull) return refuse(403);
    const all = asked.book.notesOf(person.weid);
    remove(all, ({ id }) => id === asked.parameters['noteId']);
    return answer<WorkerNote[]>(all);
  }),
};
