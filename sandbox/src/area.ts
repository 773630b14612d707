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
  /** This request is answered as by a service that knows nothing of what is only ours. */
  isWithoutOurs: boolean;
  /** And this one as by a service that says the same in another form: it numbers these. */
  keys?: NumberedKeys;
  /** Those of the area that is asked. */
  otherForms?: AnswerReshaper;
  /** Of the caller; there is none on the addresses that answer without one. */
  session: Session;
}
export type SandboxApp = Hono<{ Variables: RequestVariables }>;

export interface Application extends ApplicationInfo {
  /** Its name in Spanish. */
  es: string;
  for: readonly UserKind[];
  /** Whom of them it concerns. Left out, everybody. */
  concerns?(user: User, world: World): boolean;
}
export type Rights = Record<string, Partial<ComponentPermissions>>;

/** A request of whoever has the page open, also before they sign in. */
export interface SandboxPublicRequest {
  world: World;
  user?: User;
  session?: Session;
  /** Those of the user that the area has something to do with. */
  companies: readonly Company[];
  /** Of the path and the query. */
  parameters: Readonly<Record<string, string>>;
  /** Of a remote operation its parameter, or the list of them. */
  body: any;
  language: 'en' | 'es';
  request: Request;
  /** For what travels as a text within the answer: `ours` in it heeds the condition `withoutOurs`, too. */
  toJson(value: unknown): string;
}
/** A request whose user may ask. */
export interface SandboxUserRequest extends SandboxPublicRequest {
  user: User;
  session: Session;
}
/** The same about one company. */
export interface SandboxRequest<Name = unknown> extends SandboxUserRequest {
  company: Company;
  book: BookOf<Name>;
}
type BookOf<Name> = Name extends keyof Books ? Books[Name] : undefined;

/** Gives what is answered: a `Response` goes as it is, anything else as JSON, and nothing as an empty answer. */
type Handler<A> = (asked: A) => unknown;
type Address = `${'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'} /${string}`;
export type Routes<Name = unknown> = Readonly<Record<Address, Handler<SandboxRequest<Name>> | ForUser>>;

class ForUser {
  constructor(
    readonly handler: Handler<SandboxUserRequest>,
    readonly isForAnybody = false,
  ) {}
}
/** For addresses that are not about one company: what they ask is about the user, or about several of `companies`. */
export const forUser = (handler: Handler<SandboxUserRequest>) => new ForUser(handler);
/** The same for addresses that answer before the sign-in, too: `user` is there only after it. */
export const forAnybody = (handler: Handler<SandboxPublicRequest>) => new ForUser(handler, true);

interface Parts<Name> {
  /** The `caid` of the company that a request is about. Left out, it names the `caid` itself. */
  companyOf?(asked: SandboxUserRequest): string | undefined;
  /** Whether one of those who work for the company may ask. Left out, all of them. */
  canAsk?(user: User, company: Company): boolean;
  /** What the area keeps of a company. */
  book?(company: Company, world: World): BookOf<Name>;
  routes?: Routes<Name>;
  /**
   * What only our sample service has: members of any record that it answers, by their names, and calls that a screen can do without. These
   * are named as in `routes`, or by the last word of their address where all that end so are meant.
   *
   *     ours: ['version', 'GET /goals-rem/company/:caid/goals/:goalId/readers', 'suggestions']
   */
  sandboxOnly?: readonly string[];
  /** At most five members that its records may lack: of the rows of a list, some go without one of them. */
  sometimesMissing?: readonly string[];
  /** How its services may answer, too. Left out, as in `usualForms`. */
  reshapeAnswer?: AnswerReshaper;
  /** What its users may open: a page template, unless it says otherwise. */
  applications?: readonly (Pick<Application, 'id' | 'name' | 'es' | 'for'> & Partial<Application>)[];
  /** What a user may see and change of a company. */
  rights?(user: User, company: Company, world: World): Rights;
  /** What somebody is to a company, beside what they may see and change of it. */
  roles?(user: User, company: Company): readonly string[];
  /** Features that are switched on. */
  switches?: readonly string[];
  /** The betas that a company takes part in, by the types that it carries for them. */
  betaTypes?(company: Company): readonly string[];
  /** How it says no to a whole request. Left out, as most services do. */
  refuse?(reason: string): Response;
  /** Editions and the like that it has of what it was sold. */
  configurations?(company: Company): readonly string[];
  /** What the page's registry knows of the area. */
  registry?: { [Part in keyof Registry]?: Partial<Registry[Part]> };
}
export interface Area extends Parts<any> {
  name: string;
}

/**
 * An area's sample service. Whoever works for a company may ask about it, and nobody else.
 *
 *     export const goals = area('goals', {
 *       book: (company) => company.people.map(goalOf),
 *       routes: { 'GET /goals-rem/company/:caid/goals': ({ book }) => book },
 *     });
 */
export const area = <const Name extends string>(name: Name, parts: Parts<Name>): Area => ({ name, ...parts });

/** `messages` are for the user, `reason` for developers: the page never shows it. */
export const refusalResponse = (status: number, messages: readonly ServerMessage[] = [], reason?: string) =>
  Response.json({ data: null, messages, reason }, { status });

/**
 * Says no to the request, wherever it is called from: whoever answers goes no further.
 *
 *     const goal = book.find(parameters['goalId']) ?? refuse(404);
 */
export function refuse(...why: Parameters<typeof refusalResponse>): never {
  throw refusalResponse(...why);
}

/**
 * Has only those requests answered that may be made, and refuses the others.
 *
 *     const buying = onlyIf(({ user }: Asked) => user.kind === 'admin');
 *     export const routes: Routes = { 'POST /goals-rem/company/:caid/goals': buying(add) };
 */
export const onlyIf =
  <A>(may: (asked: A) => unknown, status = 403) =>
  <B extends A>(handler: Handler<B>): Handler<B> =>
  (asked) =>
    may(asked) ? handler(asked) : refuse(status);

/** As the service that an address belongs to says no to a whole request. */
export function refusalBuilderFor(path: string, areas: readonly Area[]): (reason: string) => Response {
  const firstOf = (address: string) => address.split('/')[1];
  const asked = areas.find(({ routes = {} }) => Object.keys(routes).some((address) => firstOf(address) === firstOf(path)));
  const isRemote = /\/do\/json\//.test(path);
  const refused = (messageText: string) => [{ messageId: 'REFUSED', messageText, messageStatus: 'ERROR', status: 'ERROR' }];
  return (
    asked?.refuse ?? ((reason) => (isRemote ? Response.json(remoteReply(null, refused(reason))) : refusalResponse(422, refused(reason))))
  );
}

/** Has the service answer the area's addresses: those for anybody, or the others. */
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
  const mayAsk = (user: User | undefined, company: Company) => user !== undefined && worksFor(user, company.caid) && isFor(user, company);

  const answer = ({ req, var: { isWithoutOurs } }: Context<{ Variables: RequestVariables }>, given: unknown): Response => {
    const whole = withGaps(isWithoutOurs ? withoutSandboxOnly(given, onlyHere) : given, sometimesMissing);
    if (whole instanceof Response) return whole;
    // A remote operation has its answer in an envelope of its own.
    if (/\/do\/json\//.test(req.path)) return Response.json(remoteReply(whole ?? null));
    return whole === undefined ? new Response(null, { status: 204 }) : Response.json(whole);
  };
  for (const [address, route] of Object.entries(routes)) {
    if ((route instanceof ForUser && route.isForAnybody) !== isForAnybody) continue;
    const [method, path] = address.split(' ') as [string, string];
    if (!serviceAddressPattern.test(path)) throw new Error(`Nobody would ask the services for ${path}: see service-address.ts.`);
    const respond = async (context: Context<{ Variables: RequestVariables }>) => {
      if (context.var.isWithoutOurs && [address, context.req.path.split('/').at(-1)!].some((one) => onlyHere.includes(one)))
        return refuse(404);
      context.set('otherForms', reshapeAnswer);
      const asked = await read(context);
      const { world, user } = asked;
      const own = Object.defineProperty(asked, 'companies', { get: () => world.companies.filter((company) => mayAsk(user, company)) });
      if (route instanceof ForUser) return answer(context, await route.handler(own));
      const id = companyOf(asked);
      if (!id) return refuse(403, [], `${address} is about no company: name one as "caid", or use \`companyOf\` or \`forUser\`.`);
      const company = world.company(id);
      if (!company || !mayAsk(user, company)) return refuse(403);
      const book = world.book(name as keyof Books, company);
      const given = await (route as Handler<SandboxUserRequest>)(Object.assign(own, { company, book }));
      return answer(context, given);
    };
    service.on(method, path, (context) => respond(context).catch(thrownAnswer));
  }
}

/** Several requests may wait for what is then refused. */
function thrownAnswer(thrown: unknown): Response {
  if (thrown instanceof Response) return thrown.clone();
  throw thrown;
}

const caidOf = ({ parameters, body }: SandboxUserRequest): string | undefined => parameters['caid'] ?? body?.caid;

async function read({
  req,
  var: { world, session, isWithoutOurs, keys },
}: Context<{ Variables: RequestVariables }>): Promise<SandboxUserRequest> {
  const isJson = !/^(multipart|application\/(octet-stream|x-www-form-urlencoded))/.test(req.header('content-type') ?? '');
  const text = req.method === 'GET' || !isJson ? '' : await req.text();
  const sent = text && bodyOf(JSON.parse(text));
  const parameters = { ...req.query(), ...(req.param() as Record<string, string>) };
  // What opens in a window is asked for by the browser, which knows nothing of the portal's language.
  const chosen = req.header('sec-fetch-mode') === 'navigate' ? session?.user.preferences['language'] : undefined;
  const wanted = chosen ?? req.header('accept-language');
  return {
    world,
    session,
    // Whoever has none gets no further than the addresses for anybody.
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
 * Members of an answer that only our sample service has: no screen may need them. The condition `withoutOurs` leaves them out.
 *
 *     { TimeOffRequests, ...ours({ Holidays }) }
 */
export const sandboxOnly = <T extends object>(members: T): Partial<T> => ({ ...members, [Symbol(areOurs)]: Object.keys(members) });

/** The same for members of a record that is there already. */
export const markSandboxOnly = <T extends object>(record: T, ...names: (keyof T & string)[]): T => ({
  ...record,
  ...sandboxOnly(pick(record, names)),
});

/** Each call of `ours` has left a mark of its own in the record. `onlyHere`: what is ours in any of them. */
function withoutSandboxOnly(value: unknown, onlyHere: readonly string[] = []): unknown {
  if (Array.isArray(value)) return value.map((one) => withoutSandboxOnly(one, onlyHere));
  if (!isPlainObject(value)) return value;
  const marks = Object.getOwnPropertySymbols(value).filter(({ description }) => description === areOurs);
  const names = marks.flatMap((mark) => value[mark] as string[]);
  return mapValues(omit(value, [...names, ...onlyHere]), (one) => withoutSandboxOnly(one, onlyHere));
}

/** The first rows of a list have everything: tests and visitors begin with them. */
const wholeRows = 4;
function withGaps(value: unknown, names: readonly string[], missing: readonly string[] = []): unknown {
  if (names.length === 0) return value;
  const lacking = (at: number) => names.filter((_, place) => at % (wholeRows + 5) === wholeRows + place);
  if (Array.isArray(value)) return value.map((one, at) => withGaps(one, names, lacking(at)));
  return isPlainObject(value) ? mapValues(omit(value, missing), (one) => withGaps(one, names, missing)) : value;
}
