import type { SetupTaskStatus } from '@vandrel/company/setup-tasks';
import { type Routes, refuse, type SandboxRequest, sandboxOnly } from '@vandrel/sandbox/area';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import { withJsonPatch } from '@vandrel/sandbox/json-patch';
import { startCase } from 'es-toolkit';
import type { ClientActivity } from '../src/client';
import { taskNames } from '../src/codes';
import { refuseWith } from './messages';
import type { KeptActivity, KeptTask } from './onboarding-book';
import { subscriptionsOf } from './plan';

type AreaRequest = SandboxRequest<'onboarding'>;

const statuses: readonly string[] = [
  'CREATED',
  'NOT_STARTED',
  'IN_PROGRESS',
  'COMPLETED',
  'DISABLED',
] satisfies SetupTaskStatus[];

/**
 * Returns an activity as the `client-templates` request has it: with other member names than in the
 * progress, and with statuses such as "In Progress".
 */
const clientActivityOf = ({ name, tasks }: KeptActivity): ClientActivity => {
  const applying = tasks.filter(({ status }) => status !== 'DISABLED');
  return {
    activityName: name,
    clientTasks: tasks.map((task) => ({
      companyTaskId: task.companyTaskId,
      taskName: task.name,
      status: startCase(task.status.toLowerCase()),
      ...(task.internal && { internal: true, assignment: 'VANDREL' }),
    })),
    totalTasks: applying.length,
    completedTasks: applying.filter(({ status }) => status === 'COMPLETED').length,
  };
};

/** If one change is refused, none of them is saved. */
function changeTasks(asked: AreaRequest): void {
  const { book, body, user } = asked;
  if (!Array.isArray(body)) refuse(400, { reason: 'Send a list of `{ companyTaskId, patches }`.' });
  const changes: { task: KeptTask; changed: Pick<KeptTask, 'status' | 'details'> }[] = [];
  for (const { companyTaskId, patches } of body) {
    const { activity, task } = book.findTask((kept) => kept.companyTaskId === companyTaskId) ?? {};
    if (!activity || !task) refuse(404, { reason: `The company has no task ${companyTaskId}.` });
    const { status, details } = task;
    const changed = withJsonPatch({ status, ...(details && { details }) }, patches);
    if (!changed || !statuses.includes(changed.status))
      refuse(400, { reason: `A status is one of ${statuses.join(', ')}.` });
    if (book.isLocked(user, activity) || (task.internal && user.kind !== 'staff')) refuse(403);
    if (book.isBlocked(activity, task)) refuseWith('SETUP101', asked, 409);
    const reason = changed.status === 'COMPLETED' && book.whyNotDone(task);
    if (reason) refuseWith(reason, asked, 409);
    changes.push({ task, changed });
  }
  const isReviewed = changes.some(
    ({ task, changed }) =>
      task.name === taskNames.companyReview &&
      task.status !== 'COMPLETED' &&
      changed.status === 'COMPLETED',
  );
  for (const { task, changed } of changes) Object.assign(task, changed);
  if (isReviewed) book.administrators.askToSign();
}

const client = '/onboarding-rem/copl/onboarding-clients/:caid';

export const progressRoutes: Routes<'onboarding'> = {
  [`GET ${client}/progress`]: ({ book, company }) => {
    book.openPayroll();
    const unpaid = peopleAndStartersOf(company).filter(
      ({ pay }) => pay.type !== 'contractor' && !pay.rate,
    );
    const withoutPay = unpaid.map(({ firstName, lastName }) => `${firstName} ${lastName}`);
    return {
      content: {
        templates: book.progress,
        ...sandboxOnly({ runsPayroll: company.products.includes('PAYROLL'), withoutPay }),
      },
    };
  },
  [`GET ${client}/client-templates`]: ({ book, parameters: { projection, templateName } }) => {
    if (!projection) return refuse(400, { reason: 'Name a “projection”.' });
    const clientTemplates = book
      .activitiesOf(templateName)
      .map((activities) => ({ clientActivities: activities.map(clientActivityOf) }));
    return { content: { clientTemplates } };
  },
  [`GET ${client}/company-tasks`]: ({ book, request }) => {
    const { searchParams } = new URL(request.url);
    const types = searchParams.getAll('type').flatMap((list) => list.split(','));
    return {
      content: book.tasksOf(types).map(({ name, companyTaskId, status, details }) => ({
        type: name,
        id: companyTaskId,
        status,
        details,
      })),
    };
  },
  [`PATCH ${client}/company-tasks`]: changeTasks,
  'GET /onboarding-rem/product-subscription/:caid': ({ company: { caid } }) => ({
    content: [{ productSubscriptions: subscriptionsOf(caid) }],
  }),
};
