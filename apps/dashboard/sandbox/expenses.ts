import { area, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import type { Company, User } from '@vandrel/sandbox/world';
import { escape as escaped, remove } from 'es-toolkit';
import type { ExpenseSummary } from '../src/records/tiles';

interface ExpenseReport {
  id: string;
  title: string;
  amount: string;
  isOverdue: boolean;
  approver: User['kind'];
}
declare module '@vandrel/sandbox/world' {
  interface Books {
    expenses: ExpenseReport[];
  }
}

const site = '/sandbox/outside/expenses';

type Row = [title: string, amount: string, approver: User['kind'], isOverdue?: boolean];
const firstReports: Readonly<Record<string, readonly Row[]>> = {
  A10071: [
    ['Flour mill, two days', '312.40', 'admin', true],
    ['Fuel, November', '188.05', 'admin', true],
    ['Parking at the market', '24.00', 'admin'],
    ['Trade fair', '640.00', 'admin'],
    ['Sourdough course', '95.00', 'supervisor'],
  ],
  A10088: [],
  A10120: [['Visit to Elkton', '74.10', 'admin', true]],
};
/** Companies without reminders for overdue approvals. */
const withoutReminders = ['A10120'];

const ownOf = ({ book, user }: SandboxRequest<'expenses'>) =>
  book.filter(({ approver }) => approver === user.kind);
const approves = ({ kind }: User, { caid }: Company) =>
  ['admin', 'supervisor'].includes(kind) && Object.hasOwn(firstReports, caid);

function list(asked: SandboxRequest<'expenses'>): Response {
  const rows = ownOf(asked).map(
    ({ id, title, amount }) =>
      `<tr><td>${escaped(title)}<td>$${amount}<td><button name="id" value="${id}">Approve</button></tr>`,
  );
  const title = `Expenses of ${asked.company.name}`;
  if (rows.length === 0) return outsidePage(title, '<p>No pending reports</p>');
  return outsidePage(title, `<form method="post"><table>${rows.join('')}</table></form>`);
}

async function approve(asked: SandboxRequest<'expenses'>): Promise<Response> {
  const form = await asked.request.formData();
  const id = form.get('id');
  const own = ownOf(asked);
  remove(asked.book, (report) => report.id === id && own.includes(report));
  return list(asked);
}

export const expenses = area('expenses', {
  sandboxOnly: ['user-summary'],
  book: ({ caid }) =>
    (firstReports[caid] ?? []).map(
      ([title, amount, approver, isOverdue = false], index): ExpenseReport => ({
        id: `${caid}-${index}`,
        title,
        amount,
        approver,
        isOverdue,
      }),
    ),
  routes: {
    'GET /expenses-rem/companies/:caid/user-summary': (asked): ExpenseSummary | undefined => {
      const { user, company, request } = asked;
      if (!approves(user, company)) return undefined;
      const own = ownOf(asked);
      const { href } = new URL(`${site}/${company.caid}`, request.url);
      return {
        data: {
          delinquentApproverEnabled: !withoutReminders.includes(company.caid),
          delinquentForApproval: own.filter(({ isOverdue }) => isOverdue).length,
          awaitingMyApproval: own.length,
        },
        linkMap: own.length > 0 ? { awaiting_my_approval: { href } } : {},
      };
    },
    [`GET ${site}/:caid`]: (asked) =>
      approves(asked.user, asked.company) ? list(asked) : refuse(403),
    [`POST ${site}/:caid`]: (asked) =>
      approves(asked.user, asked.company) ? approve(asked) : refuse(403),
  },
});
