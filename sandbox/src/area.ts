import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import type { ApplicationInfo } from '@vandrel/framework/global-state';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { Registry } from '@vandrel/framework/page';
import { isPlainObject, mapValues, omit, pick } from 'es-toolkit';
import type { Context, Hono } from 'hono';
import { type AnswerReshaper, type NumberedKeys, reshapeByDefault } from './other-forms';
import { bodyOf, remoteReply } from './remote-object';
import { serviceAddressPattern } from './service-address';
import type { UserKind } from './users';
import { type Books, type Company, type Session, type User, type World, worksFor } from './world';

export interface RequestVariables {
  world: World;
  /** True if the response must not contain anything that only the sandbox has. */
  isWithoutOurs: boolean;
  /** Set if the response has to use other formats. It converts ids to numbers. */
  keys?: NumberedKeys;
  /** The other formats of the area that handles the request. */
  otherForms?: AnswerReshaper;
  /** The caller's session. Missing for addresses that need no sign-in. */
  session: Session;
}
export type SandboxApp = Hono<{ Variables: RequestVariables }>;

export interface Application extends ApplicationInfo {
  /** The name in Spanish. */
  es: string;
  for: readonly UserKind[];
  /** Returns whether the application is for this user. If missing, it is for everybody. */
  concerns?(user: User, world: World): boolean;
}
export type Rights = Record<string, Partial<ComponentPermissions>>;

/** A request that may come before the sign-in. */
export interface SandboxPublicRequest {
  world: World;
  user?: User;
  session?: Session;
  /** The user's companies that this area is available for. */
  companies: readonly Company[];
  /** From the path and the query. */
  parameters: Readonly<Record<string, string>>;
  /** For a remote operation, its parameter, or the list of its parameters. */
  body: any;
  language: 'en' | 'es';
  request: Request;
  /**
   * Converts a value to a JSON string. Use it for JSON within a response, so that members which
   * only the sandbox has can be removed there, too.
   */
  toJson(value: unknown): string;
}
export interface SandboxUserRequest extends SandboxPublicRequest {
  user: User;
  session: Session;
}
export interface SandboxRequest<Name = unknown> extends SandboxUserRequest {
  company: Company;
  book: BookOf<Name>;
}
type BookOf<Name> = Name extends keyof Books ? Books[Name] : undefined;

/**
 * Returns the response: a `Response` is sent as it is, anything else as JSON. `undefined` sends an
 * empty response.
 */
type Handler<A> = (asked: A) => unknown;
type Address = `${'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'} /${string}`;
export type Routes<Name = unknown> = Readonly<
  Record<Address, Handler<SandboxRequest<Name>> | ForUser>
>;

class ForUser {
  constructor(
    readonly handler: Handler<SandboxUserRequest>,
    readonly isForAnybody = false,
  ) {}
}
/** For addresses that aren't about a single company, but about the user or several companies. */
export const forUser = (handler: Handler<SandboxUserRequest>) => new ForUser(handler);
/** For addresses that also work before the sign-in. `user` is missing then. */
export const forAnybody = (handler: Handler<SandboxPublicRequest>) => new ForUser(handler, true);

interface Parts<Name> {
  /**
   * Returns the `caid` of the company that a request is about. If missing, it is read from the
   * request.
   */
  companyOf?(asked: SandboxUserRequest): string | undefined;
  /** Returns whether a user of the company may send requests. If missing, all of them may. */
  canAsk?(user: User, company: Company): boolean;
  /** Creates the data that the area stores for a company. */
  book?(company: Company, world: World): BookOf<Name>;
  routes?: Routes<Name>;
  /**
   * What only the sandbox has: fields, which are removed from all records, and calls that screens
   * can do without. Write calls as in `routes`, or only the last word of their address to include
   * all calls that end in it.
   *
   *     sandboxOnly: ['version', 'GET /goals-rem/company/:caid/goals/:goalId/readers', 'suggestions']
   */
  sandboxOnly?: readonly string[];
  /**
   * At most five members that records may lack. In lists, some rows are sent without one of them,
   * to test that screens can handle it.
   */
  sometimesMissing?: readonly string[];
  /**
   * The other formats in which the area's services may respond. If missing, `reshapeByDefault` are
   * used.
   */
  reshapeAnswer?: AnswerReshaper;
  /** The applications of this area. They are page templates by default. */
  applications?: readonly (Pick<Application, 'id' | 'name' | 'es' | 'for'> &
    Partial<Application>)[];
  rights?(user: User, company: Company, world: World): Rights;
  /** Returns the user's roles in a company, in addition to the permissions. */
  roles?(user: User, company: Company): readonly string[];
  /** The names of features that are enabled. */
  switches?: readonly string[];
  betaTypes?(company: Company): readonly string[];
  /** Creates the response that refuses a whole request. If missing, it has the usual format. */
  refuse?(reason: string): Response;
  /** Returns the configurations of the company's products, such as their editions. */
  configurations?(company: Company): readonly string[];
  registry?: { [Part in keyof Registry]?: Partial<Registry[Part]> };
}
export interface Area extends Parts<any> {
  name: string;
}

/**
 * Creates the sample service of an area. Only users who work for a company can send requests about
 * it.
 *
 *     export const goals = area('goals', {
 *       book: (company) => company.people.map(goalOf),
 *       routes: { 'GET /goals-rem/company/:caid/goals': ({ book }) => book },
 *     });
 */
export const area = <const Name extends string>(name: Name, parts: Parts<Name>): Area => ({
  name,
  ...parts,
});

/** `messages` are shown to the user. `reason` is for developers, and is never shown on the page. */
export const refusalResponse = (
  status: number,
  messages: readonly ServerMessage[] = [],
  reason?: string,
) => Response.json({ data: null, messages, reason }, { status });

/**
 * Refuses the request. It throws, so the code after it doesn't run:
 *
 *     const goal = book.find(parameters['goalId']) ?? refuse(404);
 */
export function refuse(...why: Parameters<typeof refusalResponse>): never {
  throw refusalResponse(...why);
}

/**
 * Restricts a handler to the requests for which `may` returns true. All others are refused.
 *
 *     const buying = onlyIf(({ user }: SandboxRequest) => user.kind === 'admin');
 *     export const routes: Routes = { 'POST /goals-rem/company/:caid/goals': buying(add) };
 */
export const onlyIf =
  <A>(may: (asked: A) => unknown, status = 403) =>
  <B extends A>(handler: Handler<B>): Handler<B> =>
  (asked) =>
    may(asked) ? handler(asked) : refuse(status);

/** Returns the function that refuses requests in the format of the service at this address. */
export function refusalBuilderFor(
  path: string,
  areas: readonly Area[],
): (reason: string) => Response {
  const firstOf = (address: string) => address.split('/')[1];
  const asked = areas.find(({ routes = {} }) =>
    Object.keys(routes).some((address) => firstOf(address) === firstOf(path)),
  );
  const isRemote = /\/do\/json\//.test(path);
  const refused = (messageText: string) => [
    { messageId: 'REFUSED', messageText, messageStatus: 'ERROR', status: 'ERROR' },
  ];
  return (
    asked?.refuse ??
    ((reason) =>
      isRemote
        ? Response.json(remoteReply(null, refused(reason)))
        : refusalResponse(422, refused(reason)))
  );
}

/**
 * Adds the area's addresses to the service: either those that work without a sign-in, or all
 * others.
 */
export function addAreaRoutes(
  service: SandboxApp,
  {
    name,
    companyOf = caidOf,
    canAsk: isFor = () => true,
    routes = {},
    sandboxOnly: onlyHere = [],
    sometimesMissing = [],
    reshapeAnswer = reshapeByDefault,
  }: Area,
  isForAnybody = false,
): void {
  const unknown = onlyHere.find((one) => one.includes(' /') && !Object.hasOwn(routes, one));
  if (unknown) throw new Error(`The area ${name} has no ${unknown}, which it calls ours.`);
  const mayAsk = (user: User | undefined, company: Company) =>
    user !== undefined && worksFor(user, company.caid) && isFor(user, company);

  const answer = (
    { req, var: { isWithoutOurs } }: Context<{ Variables: RequestVariables }>,
    given: unknown,
  ): Response => {
    const whole = withGaps(
      isWithoutOurs ? withoutSandboxOnly(given, onlyHere) : given,
      sometimesMissing,
    );
    if (whole instanceof Response) return whole;
    // The response of a remote operation needs an envelope.
    if (/\/do\/json\//.test(req.path)) return Response.json(remoteReply(whole ?? null));
    return whole === undefined ? new Response(null, { status: 204 }) : Response.json(whole);
  };
  for (const [address, route] of Object.entries(routes)) {
    if ((route instanceof ForUser && route.isForAnybody) !== isForAnybody) continue;
    const [method, path] = address.split(' ') as [string, string];
    if (!serviceAddressPattern.test(path))
      throw new Error(`Nobody would ask the services for ${path}: see service-address.ts.`);
    const respond = async (context: Context<{ Variables: RequestVariables }>) => {
      if (
        context.var.isWithoutOurs &&
        [address, context.req.path.split('/').at(-1)!].some((one) => onlyHere.includes(one))
      )
        return refuse(404);
      context.set('otherForms', reshapeAnswer);
      const asked = await read(context);
      const { world, user } = asked;
      const own = Object.defineProperty(asked, 'companies', {
        get: () => world.companies.filter((company) => mayAsk(user, company)),
      });
      if (route instanceof ForUser) return answer(context, await route.handler(own));
      const id = companyOf(asked);
      if (!id)
        return refuse(
          403,
          [],
          `${address} is about no company: name one as "caid", or use \`companyOf\` or \`forUser\`.`,
        );
      const company = world.company(id);
      if (!company || !mayAsk(user, company)) return refuse(403);
      const book = world.book(name as keyof Books, company);
      const given = await (route as Handler<SandboxUserRequest>)(
        Object.assign(own, { company, book }),
      );
      return answer(context, given);
    };
    service.on(method, path, (context) => respond(context).catch(thrownAnswer));
  }
}

/**
 * Copies the response, as several requests may wait for the same one, and each can only be read
 * once.
 */
function thrownAnswer(thrown: unknown): Response {
  if (thrown instanceof Response) return thrown.clone();
  throw thrown;
}

const caidOf = ({ parameters, body }: SandboxUserRequest): string | undefined =>
  parameters['caid'] ?? body?.caid;

async function read({
  req,
  var: { world, session, isWithoutOurs, keys },
}: Context<{ Variables: RequestVariables }>): Promise<SandboxUserRequest> {
  const isJson = !/^(multipart|application\/(octet-stream|x-www-form-urlencoded))/.test(
    req.header('content-type') ?? '',
  );
  const text = req.method === 'GET' || !isJson ? '' : await req.text();
  const sent = text && bodyOf(JSON.parse(text));
  const parameters = { ...req.query(), ...(req.param() as Record<string, string>) };
  // A new window sends the browser's language instead of the portal's. So the user's preference is
  // used.
  const chosen =
    req.header('sec-fetch-mode') === 'navigate' ? session?.user.preferences['language'] : undefined;
  const wanted = chosen ?? req.header('accept-language');
  return {
    world,
    session,
    // Without a session, only addresses that need no sign-in are reached.
    user: session?.user,
    companies: [],
    parameters: keys ? keys.knownIn(parameters) : parameters,
    body: keys ? keys.known(sent, `${req.method} ${req.path}`) : sent,
    language: `${wanted}`.startsWith('es') ? 'es' : 'en',
    request: req.raw,
    toJson: (value) => JSON.stringify(isWithoutOurs ? withoutSandboxOnly(value) : value),
  };
}

const areOurs = 'ours';

/**
 * Marks fields of a response that only the sandbox has, so no screen may need them. The condition
 * `withoutSandboxOnly` removes them.
 *
 *     { TimeOffRequests, ...sandboxOnly({ Holidays }) }
 */
export const sandboxOnly = <T extends object>(members: T): Partial<T> => ({
  ...members,
  [Symbol(areOurs)]: Object.keys(members),
});

/** Marks members of an existing record as members that only the sandbox has. */
export const markSandboxOnly = <T extends object>(
  record: T,
  ...names: (keyof T & string)[]
): T => ({
  ...record,
  ...sandboxOnly(pick(record, names)),
});

/**
 * Removes the members that only the sandbox has. Each call of `ours` has marked some of them in the
 * record. `onlyHere` are names that are removed everywhere.
 */
function withoutSandboxOnly(value: unknown, onlyHere: readonly string[] = []): unknown {
  if (Array.isArray(value)) return value.map((one) => withoutSandboxOnly(one, onlyHere));
  if (!isPlainObject(value)) return value;
  const marks = Object.getOwnPropertySymbols(value).filter(
    ({ description }) => description === areOurs,
  );
  const names = marks.flatMap((mark) => value[mark] as string[]);
  return mapValues(omit(value, [...names, ...onlyHere]), (one) =>
    withoutSandboxOnly(one, onlyHere),
  );
}

/** The first rows of a list always have all members, as tests and visitors use them most. */
const wholeRows = 4;
function withGaps(
  value: unknown,
  names: readonly string[],
  missing: readonly string[] = [],
): unknown {
  if (names.length === 0) return value;
  const lacking = (at: number) =>
    names.filter((_, place) => at % (wholeRows + 5) === wholeRows + place);
  if (Array.isArray(value)) return value.map((one, index) => withGaps(one, names, lacking(index)));
  return isPlainObject(value)
    ? mapValues(omit(value, missing), (one) => withGaps(one, names, missing))
    : value;
}
