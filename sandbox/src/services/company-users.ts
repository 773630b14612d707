import { fieldsOf, remoteObject, reply } from '../remote-object';
import type { Service } from '../sandbox';

interface Colleagues {
  users: readonly [login: string, first: string, last: string][];
  processes: readonly string[];
  staff: boolean;
}

/** Besides the one who asks, by company. */
const colleagues: Record<string, Colleagues> = {
  A10071: { users: [['cbennett', 'Cole', 'Bennett']], processes: ['Direct deposit test'], staff: false },
  A10088: { users: [], processes: [], staff: false },
};

/** What companies may call a user, where it isn't the name on the account. */
const preferredNames: Record<string, Record<string, string>> = { admin: { A10088: 'Nonie' } };

/** Who works for a company at the moment, and whom it knows the user as. */
export function companyUsers(app: Service) {
  app.post('/landing_remote/do/json/clientAccessRemote/listUsers', async (context) => {
    const { world, session } = context.var;
    const { QELCaid } = fieldsOf(await context.req.json());
    const company = world.companies.find((one) => one.displayId === QELCaid.client);
    if (!company || !session.user.caids.includes(company.caid)) return context.json({ messages: [] }, 403);
    const { users, processes, staff } = colleagues[company.caid]!;
    const { username, firstName, lastName } = session.user;
    const user = ([userLoginName, userFirstName, userLastName]: Colleagues['users'][number]) =>
      remoteObject('com.vandrel.qel.common.client.access.dto.UserData', { userLoginName, userFirstName, userLastName });
    return context.json(
      reply(
        remoteObject('com.vandrel.qel.common.client.access.dto.UsersListResponse', {
          users: [[username, firstName, lastName] as const, ...users].map((one) => user([...one])),
          runningProcesses: processes.map((processName) =>
            remoteObject('com.vandrel.qel.common.client.access.dto.ProcessData', { userFirstName: 'System', processName }),
          ),
          vandrelUsers: staff,
        }),
      ),
    );
  });

  app.get('/landingaux-rem/company/:caid/user-primary-worker', (context) => {
    const { username, caids } = context.var.session.user;
    const caid = context.req.param('caid');
    if (!caids.includes(caid)) return context.json({ messages: [] }, 403);
    return context.json({ demographic: { preferredFirstName: preferredNames[username]?.[caid] }, hasLinksToValidate: false });
  });
}
