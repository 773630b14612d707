import { fieldsOf, remoteObject, reply } from '../remote-object';
import type { Service } from '../sandbox';
import type { Company, World } from '../world';
import { platformGroup } from './landing';

const dto = 'com.vandrel.qel.common.client.access.dto';

interface Access {
  client: string;
  username: string;
}

/** Who has which client open, by the id of their session. */
const accessOf = (world: World) => world.part<Map<string, Access>>('client-access', () => new Map());

/** Clients take changes only from the user who has them open. And how staff find them. */
export function clientAccess(app: Service) {
  app.post('/landing_remote/do/json/clientAccessRemote/openClient', async (context) => {
    const { QELCaid, sessionStealing, userId } = fieldsOf(await context.req.json());
    const open = accessOf(context.var.world);
    const holder = [...open].find(([, access]) => access.client === QELCaid.client);
    const isFree = !holder || sessionStealing;
    const id = crypto.randomUUID();
    if (isFree) {
      if (holder) open.delete(holder[0]);
      open.set(id, { client: QELCaid.client, username: userId });
    }
    return context.json(
      reply(
        remoteObject(`${dto}.ClientAccessResponse`, {
          QELCaid: remoteObject(`${dto}.ClientInfoId`, { client: QELCaid.client }),
          userData: isFree ? remoteObject(`${dto}.ClientUserData`, { userLoginName: userId.toUpperCase(), userSessionId: id }) : null,
          accessSessionOpen: Boolean(isFree),
          userAccessSameClient: holder?.[1].username === userId,
        }),
      ),
    );
  });

  app.post('/landing_remote/do/json/clientAccessRemote/closeClient', async (context) => {
    const { userSessionId } = fieldsOf(await context.req.json());
    const wasOpen = accessOf(context.var.world).delete(userSessionId);
    return context.json(reply(null, wasOpen ? [] : [{ messageId: 'NOT_OPEN', messageText: 'No such session.', status: 'ERROR' }]));
  });

  app.post('/landing_remote/v1/client-search', async (context) => {
    const { world, session } = context.var;
    if (session.user.kind !== 'staff') return context.json({ messages: [] }, 403);
    const { criteria, input } = await context.req.json();
    const digits = (text: string) => text.replace(/\D/g, '');
    const matches = (company: Company) =>
      criteria === 'CLIENT_NAME'
        ? company.name.toLowerCase().includes(input.toLowerCase())
        : digits(company.displayId).includes(digits(input)) && digits(input) !== '';
    return context.json({
      clientList: world.companies.filter(matches).map((company) => ({
        clientNumber: company.displayId,
        platformGroup: platformGroup(company, world.applicationsOf(session.user)),
        v1enabled: true,
        v2enabled: company.configurations.includes('TIME'),
      })),
    });
  });

  /** For tests, and for developers who wonder. */
  app.get('/sandbox/client-access', (context) => context.json([...accessOf(context.var.world).values()]));
}
