import type { SandboxApp } from '../area';
import { remoteObject, remoteParameterOf, remoteReply } from '../remote-object';
import type { Company, Session, World } from '../world';
import { platformGroup } from './landing';

const dto = 'com.vandrel.qel.common.client.access.dto';

/** A client that is open in one tab of a user. It ends with the user's session. */
interface Access {
  id: string;
  client: string;
  session: Session;
  /** Set when another user has taken over the client. The first user hasn't noticed it yet. */
  takenBy?: Session;
}

/** Customers don't see the names of staff who help them, only their team. */
function nameOf({ user }: Session, language: string): string {
  const name = `${user.firstName} ${user.lastName}`;
  if (user.kind !== 'staff') return name;
  return language.startsWith('es') ? `${name} (equipo de servicio)` : `${name} (service team)`;
}

class ClientAccessBook {
  private all: Access[] = [];
  constructor(private readonly world: World) {}

  get open(): Access[] {
    const signedIn = new Set(this.world.sessions.values());
    this.all = this.all.filter((access) => signedIn.has(access.session));
    return this.all.filter((access) => !access.takenBy);
  }

  /** Opens a client. Returns `undefined` if a colleague has it open and may keep it. */
  begin(
    client: string,
    session: Session,
    { takesOver }: { takesOver: boolean },
  ): Access | undefined {
    const accessesOfColleagues = this.open.filter(
      (access) => access.client === client && !isSameUser(access.session, session),
    );
    if (accessesOfColleagues.length > 0 && !takesOver) return undefined;
    for (const access of accessesOfColleagues) access.takenBy = session;
    const isOwnAndLost = (access: Access) =>
      access.client === client && access.takenBy && isSameUser(access.session, session);
    const newAccess = { id: crypto.randomUUID(), client, session };
    this.all = [...this.all.filter((access) => !isOwnAndLost(access)), newAccess];
    return newAccess;
  }
  end(id: string) {
    this.all = this.all.filter((access) => access.id !== id);
  }

  /** Returns why the user can't change a client's data, or `undefined` if they have it open. */
  refusalOf({ displayId, name }: Company, session: Session, language: string) {
    const isFor = (access: Access) => access.client === displayId;
    const isOwn = (access: Access) => isSameUser(access.session, session);
    const openAccesses = this.open.filter(isFor);
    if (openAccesses.some(isOwn)) return undefined;
    const lost = this.all.find((access) => isFor(access) && isOwn(access));
    if (lost?.takenBy)
      return { id: 'ACCESS402', args: [nameOf(lost.takenBy, language), name] } as const;
    const [accessOfColleague] = openAccesses;
    if (accessOfColleague)
      return {
        id: 'ACCESS401',
        args: [nameOf(accessOfColleague.session, language), name],
      } as const;
    return { id: 'ACCESS403', args: [name] } as const;
  }
}

const isSameUser = (one: Session, other: Session) => one.user.guid === other.user.guid;
export const clientAccessBookOf = (world: World) =>
  world.sharedBook('client-access', () => new ClientAccessBook(world));

/**
 * Opens and closes clients, as only the user who has a client open can change its data. Also lets
 * staff search for clients.
 */
export function addClientAccessRoutes(app: SandboxApp) {
  app.post('/landing_remote/do/json/clientAccessRemote/openClient', async (context) => {
    const { QELCaid, sessionStealing, userId } = remoteParameterOf(await context.req.json());
    const { world, session } = context.var;
    const access = clientAccessBookOf(world).begin(QELCaid.client, session, {
      takesOver: sessionStealing === true,
    });
    return context.json(
      remoteReply(
        remoteObject(`${dto}.ClientAccessResponse`, {
          QELCaid: remoteObject(`${dto}.ClientInfoId`, { client: QELCaid.client }),
          userData: access
            ? remoteObject(`${dto}.ClientUserData`, {
                userLoginName: userId.toUpperCase(),
                userSessionId: access.id,
              })
            : null,
          accessSessionOpen: access !== undefined,
          userAccessSameClient: false,
        }),
      ),
    );
  });

  app.post('/landing_remote/do/json/clientAccessRemote/closeClient', async (context) => {
    const { userSessionId } = remoteParameterOf(await context.req.json());
    clientAccessBookOf(context.var.world).end(userSessionId);
    return context.json(remoteReply(null));
  });

  app.post('/landing_remote/v1/client-search', async (context) => {
    const { world, session } = context.var;
    if (session.user.kind !== 'staff') return context.json({ messages: [] }, 403);
    const { criteria, input } = await context.req.json();
    const digitsOf = (text: string) => text.replace(/\D/g, '');
    const matches = ({ name, displayId }: Company) => {
      if (criteria === 'CLIENT_NAME') return name.toLowerCase().includes(input.toLowerCase());
      const digits = digitsOf(input);
      return digits !== '' && digitsOf(displayId).includes(digits);
    };
    return context.json({
      clientList: world.companies.filter(matches).map((company) => ({
        clientNumber: company.displayId,
        platformGroup: {
          ...platformGroup(world, company, world.applicationsOf(session.user)),
          branch: company.branch,
        },
        v1enabled: true,
        v2enabled: company.configurations.includes('TIME'),
      })),
    });
  });

  /** For tests, and for developers to check who has which client open. */
  app.get('/sandbox/client-access', (context) =>
    context.json(
      clientAccessBookOf(context.var.world).open.map(({ client, session }) => ({
        client,
        username: session.user.username,
      })),
    ),
  );
}
