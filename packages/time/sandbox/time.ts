import { type AskedByUser, area, refuse as refuseRequest } from '@vandrel/sandbox/area';
import type { World } from '@vandrel/sandbox/world';
import { type PunchSource, punchSources } from '../src/codes/codes';
import type { ListQuery } from '../src/records/records';
import { admin } from './admin';
import { TimeBook } from './book';
import { employee } from './employee';
import { Refusal, type Who } from './handlers';

declare module '@vandrel/sandbox/world' {
  interface Books {
    time: TimeBook;
  }
}

interface Token {
  caid: string;
  /** Who has fetched it, and whose time it opens. */
  signedIn: string;
  userGuid: string;
  endsAt: number;
}
const tokenLifetime = 30 * 60_000;
const tokensOf = (world: World) => world.part('time tokens', () => new Map<string, Token>());

function tokenOf({ world, user, request }: AskedByUser): Token | undefined {
  const token = tokensOf(world).get(request.headers.get('proprietarytoken') ?? '');
  return token?.signedIn === user.guid && token.endsAt > world.now().getTime() ? token : undefined;
}

type Handler = (params: any, who: Who, query: ListQuery) => unknown;
const handlersOf = (world: World): ReadonlyMap<string, Handler> =>
  world.part('time operations', () => new Map(Object.entries({ ...employee(world), ...admin } as Record<string, Handler>)));

/** Time knows a company by an id of its own: "T10071" is "A10071". */
const caidOf = (timeCaid: unknown) => `${timeCaid}`.replace(/^T/, 'A');

/** Punches that are kept, and what follows from them: who is at work, and what counts for today. */
export const time = area('time', {
  companyOf: (asked) => (asked.parameters['operation'] ? tokenOf(asked)?.caid : caidOf(asked.body?.caid)),
  for: (_, { products }) => products.includes('TIME'),
  book: (company, world) => new TimeBook(company, world),
  routes: {
    'POST /time-rem/token': ({ world, user, company, book, body: { userGuid } }) => {
      // Only staff act in another's place.
      const mayAsk = userGuid === user.guid || (user.kind === 'staff' && book.personOf(userGuid));
      if (!mayAsk) return refuseRequest(403);
      const token = crypto.randomUUID();
      tokensOf(world).set(token, { caid: company.caid, signedIn: user.guid, userGuid, endsAt: world.now().getTime() + tokenLifetime });
      return { token };
    },
    'POST /time-rem/:operation': (asked) => {
      const { world, user, book, body, language, parameters, request } = asked;
      const handle = handlersOf(world).get(parameters['operation'] ?? '');
      if (!handle) return refuseRequest(404);
      const source = Number(request.headers.get('PunchSource') ?? punchSources.UNKNOWN) as PunchSource;
      const person = book.personOf(tokenOf(asked)!.userGuid);
      const { $skip: skip, $top: top } = parameters;
      try {
        const query = { ...(skip && { skip: Number(skip) }), ...(top && { top: Number(top) }) };
        return handle(body ?? {}, { book, user, person, source, language }, query);
      } catch (refusal) {
        if (!(refusal instanceof Refusal)) throw refusal;
        return { Success: false, ...refusal };
      }
    },
  },
  registry: { urlPrefix: { nonCdn: { 'tovlik.time.remote.url': '/time-rem' } } },
});
