import { dayOf } from '@vandrel/core/day';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import type { Person } from '@vandrel/sandbox/world';
import { workerTaskTypes } from '../src/codes/codes';
import type { WorkerTask } from '../src/records/records';
import { ineligibleReasonPrefixes, type TaxCreditScreening } from '../src/tax-credit/tax-credit';
import type { PeopleBook } from './book';
import { answer } from './personal';
import { type AreaRequest, isOwn, maySee, permissionsOf } from './rights';

/** This company has ordered screenings, but the vendor hasn't set them up yet. */
const notSetUp = 'A10150';
const ticketLifetimeInMs = 10 * 60_000;

/** Returns why a person can't be screened. The law allows it only until their first day. */
export function ineligibleReasonOf(book: PeopleBook, person: Person): string | undefined {
  const { hireDate = book.today } = book.factsOf(person);
  if (hireDate < book.today)
    return `${ineligibleReasonPrefixes.hireDatePassed}${hireDate} has passed`;
  return book.company.caid === notSetUp
    ? `${ineligibleReasonPrefixes.notSetUp}for client ${book.company.displayId}`
    : undefined;
}

const screeningPage = '/sandbox/outside/tax-credit/:caid/:taskId';

/** Returns the address of the screening page. It can be opened once, and only for a short time. */
function screening(
  asked: AreaRequest,
  person: Person,
  { id, completedDate }: WorkerTask,
): TaxCreditScreening {
  const { book, company, world } = asked;
  const ineligibleReason = ineligibleReasonOf(book, person);
  const { hireDate = '' } = book.factsOf(person);
  // If the task was completed after the first day, the person wasn't screened.
  const wasScreened =
    completedDate && (!ineligibleReason || dayOf(completedDate, company.zone) <= hireDate);
  if (wasScreened) return { isCompleted: true };
  if (ineligibleReason) return { ineligibleReason };
  const ticket = crypto.randomUUID();
  book.screenings.set(ticket, { taskId: id, until: world.now().getTime() + ticketLifetimeInMs });
  const address = screeningPage.replace(':caid', company.caid).replace(':taskId', id);
  return { screeningUrl: `${address}?ticket=${ticket}` };
}

const screeningTaskOf = ({ book, parameters }: AreaRequest) => {
  const found = book.onboarding.find(parameters['taskId']);
  return found?.task.taskType === workerTaskTypes.TAX_CREDIT ? found : undefined;
};
const title = 'Tax credit questions';
const withTicket =
  (work: (asked: AreaRequest, task: WorkerTask) => Response) => (asked: AreaRequest) => {
    const { book, parameters, world } = asked;
    const ticket = book.screenings.get(parameters['ticket'] ?? '');
    const found = screeningTaskOf(asked);
    const isValid =
      found && ticket?.taskId === found.task.id && ticket.until > world.now().getTime();
    if (isValid) return work(asked, found.task);
    const text = 'This link has expired. Open the questions from the portal again.';
    return outsidePage(title, `<p>${text}</p>`, 403);
  };

export const taxCreditRoutes: Routes<'people'> = {
  'GET /workertasks-rem/companies/:caid/worker-tasks/:taskId/tax-credit-screening': (asked) => {
    const { person, task } = screeningTaskOf(asked) ?? refuse(404);
    const seesOnboarding = permissionsOf(asked.user, asked.company).onboarding;
    const maySeeTask = isOwn(asked, person) || (seesOnboarding && maySee(asked, person));
    return maySeeTask ? answer(screening(asked, person, task)) : refuse(403);
  },
  [`GET ${screeningPage}`]: withTicket(() =>
    outsidePage(
      title,
      '<form method="post"><p>Have you been out of work for 27 weeks or more?</p><button>No</button> <button>Yes</button></form>',
    ),
  ),
  [`POST ${screeningPage}`]: withTicket(({ book }, task) => {
    book.onboarding.complete(task);
    return outsidePage(title, '<p>Thank you. You’re done and can close this page.</p>');
  }),
};
