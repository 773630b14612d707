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

export interface RequestContextVariables {
  world: World;
  /** True if the response must not contain anything that only the sandbox has. */
  isWithoutSandboxOnly: boolean;
  /** Set if the response has to use other formats. It converts ids to numbers. */
  keys?: NumberedKeys;
  /** The other formats of the area that handles the request. */
  otherForms?: AnswerReshaper;
  /** The caller's session. Missing for addresses that need no sign-in. */
  session: Session;
}
export type SandboxApp = Hono<{ Variables: RequestContextVariables }>;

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
type Handler<A> = (request: A) => unknown;
type Address = `${'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'} /${string}`;
export type Routes<Name = unknown> = Readonly<
  Record<Address, Handler<SandboxRequest<Name>> | RouteWithoutCompany>
>;

class RouteWithoutCompany {
  constructor(
    readonly handler: Handler<SandboxUserRequest>,
    readonly access: 'signed in' | 'public',
  ) {}
}
/** For addresses that aren't about a single company, but about the user or several companies. */
export const forUser = (handler: Handler<SandboxUserRequest>) =>
  new RouteWithoutCompany(handler, 'signed in');
/** For addresses that also work before the sign-in. `user` is missing then. */
export const forAnybody = (handler: Handler<SandboxPublicRequest>) =>
  new RouteWithoutCompany(handler, 'public');

interface Parts<Name> {
  /**
   * Returns the `caid` of the company that a request is about. If missing, it is read from the
   * request.
   */
  companyOf?(request: SandboxUserRequest): string | undefined;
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
  { messages = [], reason }: { messages?: readonly ServerMessage[]; reason?: string } = {},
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
  <A>(may: (request: A) => unknown, status = 403) =>
  <B extends A>(handler: Handler<B>): Handler<B> =>
  (request) =>
    may(request) ? handler(request) : refuse(status);

/** Returns the function that refuses requests in the format of the service at this address. */
export function refusalBuilderFor(
  path: string,
  areas: readonly Area[],
): (reason: string) => Response {
  const serviceOf = (address: string) => address.split('/')[1];
  const area = areas.find(({ routes = {} }) =>
    Object.keys(routes).some((address) => serviceOf(address) === serviceOf(path)),
  );
  if (area?.refuse) return area.refuse;
  const isRemoteOperation = /\/do\/json\//.test(path);
  return (reason) => {
    const messages = [
      { messageId: 'REFUSED', messageText: reason, messageStatus: 'ERROR', status: 'ERROR' },
    ];
    return isRemoteOperation
      ? Response.json(remoteReply(null, messages))
      : refusalResponse(422, { messages });
  };
}

/** Adds the area's addresses: either those that also work before the sign-in, or all others. */
export function addAreaRoutes(
  service: SandboxApp,
  {
    name,
    companyOf = caidOf,
    canAsk = () => true,
    routes = {},
    sandboxOnly: sandboxOnlyNames = [],
    sometimesMissing = [],
    reshapeAnswer = reshapeByDefault,
  }: Area,
  access: RouteWithoutCompany['access'],
): void {
  const unknownRoute = sandboxOnlyNames.find(
    (name) => name.includes(' /') && !Object.hasOwn(routes, name),
  );
  if (unknownRoute)
    throw new Error(
      `\`sandboxOnly\` of the area ${name} lists ${unknownRoute}, which isn't in \`routes\`.`,
    );
  const canAskAbout = (user: User | undefined, company: Company) =>
    user !== undefined && worksFor(user, company.caid) && canAsk(user, company);

  const toResponse = (
    { req, var: { isWithoutSandboxOnly } }: Context<{ Variables: RequestContextVariables }>,
    answer: unknown,
  ): Response => {
    const visible = isWithoutSandboxOnly ? withoutSandboxOnly(answer, sandboxOnlyNames) : answer;
    const sent = withGaps(visible, sometimesMissing);
    if (sent instanceof Response) return sent;
    // The response of a remote operation needs an envelope.
    if (/\/do\/json\//.test(req.path)) return Response.json(remoteReply(sent ?? null));
    return sent === undefined ? new Response(null, { status: 204 }) : Response.json(sent);
  };
  for (const [address, route] of Object.entries(routes)) {
    const neededAccess = route instanceof RouteWithoutCompany ? route.access : 'signed in';
    if (neededAccess !== access) continue;
    const [method, path] = address.split(' ') as [string, string];
    if (!serviceAddressPattern.test(path))
      throw new Error(`${path} is not the address of a service: see service-address.ts.`);
    const respond = async (context: Context<{ Variables: RequestContextVariables }>) => {
      const lastWord = context.req.path.split('/').at(-1)!;
      const isSandboxOnly =
        sandboxOnlyNames.includes(address) || sandboxOnlyNames.includes(lastWord);
      if (isSandboxOnly && context.var.isWithoutSandboxOnly) return refuse(404);
      context.set('otherForms', reshapeAnswer);
      const request = await readRequest(context);
      const { world, user } = request;
      Object.defineProperty(request, 'companies', {
        get: () => world.companies.filter((company) => canAskAbout(user, company)),
      });
      if (route instanceof RouteWithoutCompany)
        return toResponse(context, await route.handler(request));
      const caid = companyOf(request);
      if (!caid)
        return refuse(403, {
          reason: `${address} is about no company: name one as "caid", or use \`companyOf\` or \`forUser\`.`,
        });
      const company = world.company(caid);
      if (!company || !canAskAbout(user, company)) return refuse(403);
      const book = world.book(name as keyof Books, company);
      const answer = await (route as Handler<SandboxUserRequest>)(
        Object.assign(request, { company, book }),
      );
      return toResponse(context, answer);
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

async function readRequest({
  req,
  var: { world, session, isWithoutSandboxOnly, keys },
}: Context<{ Variables: RequestContextVariables }>): Promise<SandboxUserRequest> {
  const isJson = !/^(multipart|application\/(octet-stream|x-www-form-urlencoded))/.test(
    req.header('content-type') ?? '',
  );
  const text = req.method === 'GET' || !isJson ? '' : await req.text();
  const body = text && bodyOf(JSON.parse(text));
  const parameters = { ...req.query(), ...(req.param() as Record<string, string>) };
  // A new window sends the browser's language instead of the portal's. So the user's preference is
  // used.
  const isNewWindow = req.header('sec-fetch-mode') === 'navigate';
  const preference = isNewWindow ? session?.user.preferences['language'] : undefined;
  const language = `${preference ?? req.header('accept-language')}`;
  return {
    world,
    session,
    // Without a session, only addresses that need no sign-in are reached.
    user: session?.user,
    companies: [],
    parameters: keys ? keys.parametersWithOriginalIds(parameters) : parameters,
    body: keys ? keys.bodyWithOriginalIds(body, `${req.method} ${req.path}`) : body,
    language: language.startsWith('es') ? 'es' : 'en',
    request: req.raw,
    toJson: (value) => JSON.stringify(isWithoutSandboxOnly ? withoutSandboxOnly(value) : value),
  };
}

const sandboxOnlyMark = 'sandbox only';

/**
 * Marks fields of a response that only the sandbox has, so no screen may need them. The condition
 * `withoutSandboxOnly` removes them.
 *
 *     { TimeOffRequests, ...sandboxOnly({ Holidays }) }
 */
export const sandboxOnly = <T extends object>(members: T): Partial<T> => ({
  ...members,
  [Symbol(sandboxOnlyMark)]: Object.keys(members),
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
 * Removes the members that only the sandbox has. Each call of `sandboxOnly` has marked some of them
 * in the record. Members with these `names` are removed from all records.
 */
function withoutSandboxOnly(value: unknown, names: readonly string[] = []): unknown {
  if (Array.isArray(value)) return value.map((one) => withoutSandboxOnly(one, names));
  if (!isPlainObject(value)) return value;
  const marks = Object.getOwnPropertySymbols(value).filter(
    ({ description }) => description === sandboxOnlyMark,
  );
  const markedNames = marks.flatMap((mark) => value[mark] as string[]);
  const kept = omit(value, [...markedNames, ...names]);
  return mapValues(kept, (one) => withoutSandboxOnly(one, names));
}

/** The first rows of a list always have all members, as tests and visitors use them most. */
const completeRows = 4;
const mostNames = 5;
/**
 * Leaves out `missing` from a record. In lists, each of the following rows lacks another one of the
 * `names`, and after them, it starts again with complete rows.
 */
function withGaps(
  value: unknown,
  names: readonly string[],
  missing: readonly string[] = [],
): unknown {
  if (names.length === 0) return value;
  if (Array.isArray(value))
    return value.map((row, index) => {
      const missingName = names[(index % (completeRows + mostNames)) - completeRows];
      return withGaps(row, names, missingName === undefined ? [] : [missingName]);
    });
  return isPlainObject(value)
    ? mapValues(omit(value, missing), (one) => withGaps(one, names, missing))
    : value;
}
