import type { SandboxApp } from '../area';
import { remoteObject, remoteParameterOf, remoteReply } from '../remote-object';

const dto = 'com.vandrel.qel.common.client.access.dto';

interface CompanyActivity {
  colleagues?: { username: string; firstName: string; lastName: string }[];
  processes?: string[];
  hasStaff?: boolean;
}

/**
 * The other users who are working for a company, and the processes that are running, by company.
 */
const activityByCompany: Record<string, CompanyActivity> = {
  A10071: {
    colleagues: [{ username: 'cbennett', firstName: 'Cole', lastName: 'Bennett' }],
    processes: ['Direct deposit test'],
  },
  A10150: { hasStaff: true },
};

export function addCompanyUserRoutes(app: SandboxApp) {
  app.post('/landing_remote/do/json/clientAccessRemote/listUsers', async (context) => {
    const { world, session } = context.var;
    const { QELCaid } = remoteParameterOf(await context.req.json());
    const company = world.companies.find((one) => one.displayId === QELCaid.client);
    if (!company || !session.user.caids.includes(company.caid))
      return context.json({ messages: [] }, 403);
    const {
      colleagues = [],
      processes = [],
      hasStaff = false,
    } = activityByCompany[company.caid] ?? {};
    const users = [session.user, ...colleagues].map(({ username, firstName, lastName }) =>
      remoteObject(`${dto}.UserData`, {
        userLoginName: username,
        userFirstName: firstName,
        userLastName: lastName,
      }),
    );
    const runningProcesses = processes.map((processName) =>
      remoteObject(`${dto}.ProcessData`, { userFirstName: 'System', processName }),
    );
    return context.json(
      remoteReply(
        remoteObject(`${dto}.UsersListResponse`, {
          users,
          runningProcesses,
          vandrelUsers: hasStaff,
        }),
      ),
    );
  });
}
