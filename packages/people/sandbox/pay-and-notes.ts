import { ours, type Routes, refuse } from '@vandrel/sandbox/area';
import { isWhole } from '@vandrel/sandbox/services/landing';
import type { Company, Person } from '@vandrel/sandbox/world';
import { remove } from 'es-toolkit';
import type { NewWorker, TypedPay } from '../src/adding/adding';
import type { PersonPay, ScheduledEntry, WorkerNote } from '../src/records/records';
import { payOf, typedPayOf } from './adding';
import { faultsIn } from './adding-input';
import { numberOf } from './facts';
import { refuseWith } from './messages';
import { about, answer } from './personal';
import { type AskedHere, isOwn, mayOf, rightOf } from './rights';

/** Some who have been paid before have drawn a part of their pay early, and pay it back with the next paychecks. */
const componentsOf = (person: Person, { isNew }: Company): NonNullable<PersonPay['earnedWageComponents']> =>
  !isNew && !person.firstDay && person.pay.type !== 'contractor' && numberOf(person) % 4 === 0
    ? [{ workerPcId: `EW${person.workerId}`, name: 'Payactiv' }]
    : [];

const seesPay = (asked: AskedHere, person: Person) => isOwn(asked, person) || isWhole(rightOf(asked, 'V1_PAYRATE_SALARY_AMOUNTS'));

/** Whoever may add people corrects what was typed of them, until they are paid by it. */
const mayCorrect = ({ user, company, world }: AskedHere, person: Person) =>
  mayOf(user, company).people.enableFull === true &&
  !['left', 'moved'].includes(person.status) &&
  !world.book('payroll', company).health.hasPaid(person);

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
      earnedWageComponents: componentsOf(person, asked.company),
      ...(mayCorrect(asked, person) && ours({ typed: typedPayOf(asked.book, person) })),
    });
  }),
  'PUT /party-rem/companies/:caid/people/:weid/pay': about((asked, person) => {
    const { book, body, company, world, language } = asked;
    if (!seesPay(asked, person) || !mayOf(asked.user, company).people.enableFull) return refuse(403);
    const { amount, per }: Partial<TypedPay> = body ?? {};
    const workerType = person.pay.type === 'contractor' ? 'CONTRACTOR' : 'EMPLOYEE';
    const worker: NewWorker = { workerType, pay: { amount: `${amount ?? ''}`, per: per === 'YEAR' ? per : 'HOUR' } };
    const faults = faultsIn(worker, book, language).filter(({ entityIdList }) => entityIdList?.[0]?.entityKey === 'pay');
    if (faults.length > 0) return refuse(422, faults);
    world.book('payroll', company).health.correctPay(person, payOf(worker, book));
    book.factsOf(person).salary = per === 'YEAR' ? amount : undefined;
    return answer<TypedPay>(typedPayOf(book, person));
  }),
  'GET /party-rem/companies/:caid/people/:weid/pay-components/:workerPcId/scheduled-entries': about((asked, person) => {
    const { world, company, parameters, book } = asked;
    if (!seesPay(asked, person)) return refuse(403);
    if (!componentsOf(person, company).some(({ workerPcId }) => workerPcId === parameters['workerPcId'])) return refuse(404);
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
    const note = all.find(({ id }) => id === asked.parameters['noteId']) ?? refuse(404);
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
