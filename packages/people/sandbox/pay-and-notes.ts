import { type Routes, refuse, sandboxOnly } from '@vandrel/sandbox/area';
import { isFullyVisible } from '@vandrel/sandbox/services/landing';
import type { Company, Person } from '@vandrel/sandbox/world';
import { remove } from 'es-toolkit';
import type { EnteredPay, NewWorker } from '../src/adding/adding';
import type { PersonPay, ScheduledDeduction, WorkerNote } from '../src/records/records';
import { enteredPayOf, payOf } from './adding';
import { faultsIn } from './adding-input';
import { seedOf } from './facts';
import { refuseWith } from './messages';
import { aboutPerson, answer } from './personal';
import { type AreaRequest, isOwn, permissionsOf, rightOf } from './rights';

/** The deductions with which some people pay back wages that they have received early. */
function earnedWageComponentsOf(
  person: Person,
  { isNew }: Company,
): NonNullable<PersonPay['earnedWageComponents']> {
  const isFromSampleData = !isNew && !person.firstDay;
  const paysBack = isFromSampleData && person.pay.type !== 'contractor' && seedOf(person) % 4 === 0;
  return paysBack ? [{ workerPcId: `EW${person.workerId}`, name: 'Payactiv' }] : [];
}

const canSeePay = (asked: AreaRequest, person: Person) =>
  isOwn(asked, person) || isFullyVisible(rightOf(asked, 'V1_PAYRATE_SALARY_AMOUNTS'));

/**
 * Returns whether the user can correct the entered pay. This is possible until the person is paid
 * for the first time.
 */
const mayCorrectPay = ({ user, company, world }: AreaRequest, person: Person) =>
  permissionsOf(user, company).people.enableFull === true &&
  !['left', 'moved'].includes(person.status) &&
  !world.book('payroll', company).health.hasPaid(person);

const payTypes = { hourly: 'HOURLY', salary: 'SALARY', contractor: 'CONTRACTOR' } as const;

export const payRoutes: Routes<'people'> = {
  'GET /party-rem/companies/:caid/people/:weid/pay': aboutPerson((asked, person) => {
    if (!canSeePay(asked, person)) return refuse(403);
    const { lastRaise, nextRaise } = asked.book.factsOf(person);
    return answer<PersonPay>({
      payType: payTypes[person.pay.type],
      rate: person.pay.rate || undefined,
      lastRaiseDate: lastRaise,
      nextRaiseDate: nextRaise,
      earnedWageComponents: earnedWageComponentsOf(person, asked.company),
      ...(mayCorrectPay(asked, person) && sandboxOnly({ typed: enteredPayOf(asked.book, person) })),
    });
  }),
  'PUT /party-rem/companies/:caid/people/:weid/pay': aboutPerson((asked, person) => {
    const { book, body, company, world, language } = asked;
    if (!canSeePay(asked, person) || !permissionsOf(asked.user, company).people.enableFull)
      return refuse(403);
    const { amount, per }: Partial<EnteredPay> = body ?? {};
    const workerType = person.pay.type === 'contractor' ? 'CONTRACTOR' : 'EMPLOYEE';
    const worker: NewWorker = {
      workerType,
      pay: { amount: `${amount ?? ''}`, per: per === 'YEAR' ? per : 'HOUR' },
    };
    const faults = faultsIn(worker, book, language).filter(
      ({ entityIdList }) => entityIdList?.[0]?.entityKey === 'pay',
    );
    if (faults.length > 0) return refuse(422, { messages: faults });
    world.book('payroll', company).health.correctPay(person, payOf(worker, book));
    book.factsOf(person).salary = per === 'YEAR' ? amount : undefined;
    return answer<EnteredPay>(enteredPayOf(book, person));
  }),
  'GET /party-rem/companies/:caid/people/:weid/pay-components/:workerPcId/scheduled-entries':
    aboutPerson((asked, person) => {
      const { world, company, parameters, book } = asked;
      if (!canSeePay(asked, person)) return refuse(403);
      const componentIds = earnedWageComponentsOf(person, company).map(
        ({ workerPcId }) => workerPcId,
      );
      if (!componentIds.includes(parameters['workerPcId'] ?? '')) return refuse(404);
      const { payPeriods } = world.book('payroll', company);
      const comingPayPeriods = payPeriods.filter(
        ({ frequencyType, checkDate }) => frequencyType && checkDate.day >= book.today,
      );
      const deductions = comingPayPeriods.map(
        ({ checkDate }, index): ScheduledDeduction => ({
          payDate: checkDate.day,
          amount: index === 0 ? '60.00' : '35.00',
        }),
      );
      return answer(deductions);
    }),
};

const longestNote = 2000;
/** The same right controls the notes that payroll shows. */
const noteRight = 'PAYROLL_WORKER_NOTES';

const withText = (handle: (asked: AreaRequest, person: Person, text: string) => unknown) =>
  aboutPerson((asked, person) => {
    if (!rightOf(asked, noteRight).enableFull) return refuse(403);
    const text = `${asked.body?.text ?? ''}`.trim();
    return text && text.length <= longestNote
      ? handle(asked, person, text)
      : refuseWith('PEOPLE108', asked);
  });

const noteBy = ({ book, user }: AreaRequest, text: string): Omit<WorkerNote, 'id'> => ({
  text,
  author: `${user.firstName} ${user.lastName}`,
  date: book.today,
});

export const noteRoutes: Routes<'people'> = {
  'GET /party-rem/companies/:caid/people/:weid/notes': aboutPerson((asked, person) =>
    rightOf(asked, noteRight).visible
      ? answer<WorkerNote[]>(asked.book.notesOf(person.weid))
      : refuse(403),
  ),
  'POST /party-rem/companies/:caid/people/:weid/notes': withText((asked, person, text) => {
    const notes = asked.book.notesOf(person.weid);
    notes.unshift({ id: crypto.randomUUID(), ...noteBy(asked, text) });
    return answer<WorkerNote[]>(notes);
  }),
  'PUT /party-rem/companies/:caid/people/:weid/notes/:noteId': withText((asked, person, text) => {
    const notes = asked.book.notesOf(person.weid);
    const note = notes.find(({ id }) => id === asked.parameters['noteId']) ?? refuse(404);
    Object.assign(note, noteBy(asked, text));
    return answer<WorkerNote[]>(notes);
  }),
  'DELETE /party-rem/companies/:caid/people/:weid/notes/:noteId': aboutPerson((asked, person) => {
    if (!rightOf(asked, noteRight).enableFull) return refuse(403);
    const notes = asked.book.notesOf(person.weid);
    remove(notes, ({ id }) => id === asked.parameters['noteId']);
    return answer<WorkerNote[]>(notes);
  }),
};
