import { Hono } from 'hono';
import { getCookie } from 'hono/cookie';
import {
  type Area,
  addAreaRoutes,
  type RequestContextVariables,
  refusalBuilderFor,
  refusalResponse,
  type SandboxApp,
} from './area';
import { areas as allAreas } from './areas';
import { answerFromCondition, ServiceConditions, withNulls } from './conditions';
import { forgeryFaultIn } from './forgery';
import { sharedNamesIn } from './names';
import { inAnotherForm, NumberedKeys } from './other-forms';
import { addPhoneSignInRoutes } from './phone/sign-in-service';
import { addAvailabilityRoutes } from './services/availability';
import { addClientAccessRoutes } from './services/client-access';
import { addCompanyUserRoutes } from './services/company-users';
import { addLandingRoutes } from './services/landing';
import { addLegacyRoutes } from './services/legacy';
import { addSessionRoutes, sessionCookie } from './services/session';
import { addTrackingRoutes } from './services/tracking';
import { World } from './world';

/** The beginnings of addresses that work without a session. */
const publicAddresses = [
  '/landing_remote/json',
  '/landing_remote/login',
  '/landing_remote/logout',
  '/landing_remote/internal-logout',
  '/landing_remote/oidc/',
  '/loginLite-rem/',
  '/smlogin/',
  '/htmlregistry.json',
  '/sandbox/',
];

export interface Sandbox {
  world: World;
  conditions: ServiceConditions;
  fetch(address: string | URL | Request, init?: RequestInit): Promise<Response>;
}

/**
 * Creates the sample services with new data. Tests pass the `username` of the user who sends
 * requests, as they can't send cookies.
 */
export function createSandbox(username?: string, areas: readonly Area[] = allAreas): Sandbox {
  const world = new World(areas);
  const conditions = new ServiceConditions();
  const keys = new NumberedKeys();
  const app: SandboxApp = new Hono<{ Variables: RequestContextVariables }>();
  const testUser = world.users.find((one) => one.username === username);
  if (testUser) world.sessions.set(testUser.username, { user: testUser, startedAt: Date.now() });

  // Uses the sandbox's clock, which may be set to another day.
  app.use(async (context, next) => {
    await next();
    context.header('date', world.now().toUTCString());
  });
  app.use(async (context, next) => {
    const { path, method, url } = context.req;
    if (path === conditionsAddress) return next();
    const {
      delay = 0,
      isDone,
      hasNulls,
      withoutSandboxOnly = false,
      ...condition
    } = conditions.take(path, method);
    // Requests that a test sends itself always get the normal format.
    const inOtherForms =
      condition.inOtherForms && context.req.header('x-requested-with') !== undefined;
    if (delay > 0) await new Promise((resolve) => setTimeout(resolve, delay));
    const replacement = answerFromCondition(condition, refusalBuilderFor(path, areas));
    if (replacement && !isDone) return replacement;
    context.set('isWithoutSandboxOnly', withoutSandboxOnly);
    if (inOtherForms) context.set('keys', keys);
    await next();
    const changes = conditions.alterationsOf(url);
    if (inOtherForms)
      changes.push((data) =>
        inAnotherForm(data, `${method} ${path}`, keys, context.var.otherForms),
      );
    if (hasNulls) changes.push(withNulls);
    const answer = replacement ?? (await withChanges(context.res, changes));
    if (!answer) return;
    // Otherwise, the headers of the previous response would be added to the new one.
    context.res = undefined;
    context.res = answer;
  });
  app.use(async (context, next) => {
    const isFromTest = testUser !== undefined || context.req.path.startsWith('/sandbox/');
    const forgery = isFromTest ? undefined : forgeryFaultIn(context);
    if (forgery) return refusalResponse(403, { reason: forgery });
    context.set('world', world);
    world.catchUp();
    const sessionId = getCookie(context, sessionCookie) ?? testUser?.username ?? '';
    const session = world.sessions.get(sessionId);
    if (session) context.set('session', session);
    await next();
  });

  for (const area of areas) addAreaRoutes(app, area, 'public');
  app.use(async ({ req, json, var: { session } }, next) => {
    const isPublic = publicAddresses.some((address) => req.path.startsWith(address));
    if (!session && !isPublic) return json({ messages: [] }, 401);
    await next();
  });
  for (const addRoutes of shellServices) addRoutes(app);
  for (const area of areas) addAreaRoutes(app, area, 'signed in');
  addControlRoutes(app, conditions);
  app.notFound(({ req }) => {
    const known = areas.map(({ name }) => name).join(', ');
    return refusalResponse(404, {
      reason: `No sample service has ${req.method} ${req.path}. \`sandbox/src/areas.ts\` names these: ${known}.`,
    });
  });

  return {
    world,
    conditions,
    fetch: async (address, init) =>
      app.fetch(
        address instanceof Request
          ? address
          : new Request(new URL(address, 'http://sandbox'), init),
      ),
  };
}

/** Returns the response with changed data, or `undefined` if nothing changes. */
async function withChanges(
  answer: Response,
  changes: readonly ((data: unknown) => unknown)[],
): Promise<Response | undefined> {
  const isJson = answer.headers.get('content-type')?.includes('json');
  if (changes.length === 0 || !answer.ok || !isJson) return undefined;
  let data: unknown = await answer.json();
  for (const change of changes) data = change(data);
  const { headers } = answer;
  return data === undefined
    ? new Response(null, { status: 204, headers })
    : Response.json(data, { headers });
}

/** The shell's own services. Each has the addresses of one remote service. */
const shellServices = [
  addSessionRoutes,
  addPhoneSignInRoutes,
  addLandingRoutes,
  addAvailabilityRoutes,
  addClientAccessRoutes,
  addLegacyRoutes,
  addCompanyUserRoutes,
  addTrackingRoutes,
];

const conditionsAddress = '/sandbox/conditions';

/** Addresses with which tests and developers can change data or simulate errors. */
function addControlRoutes(app: SandboxApp, conditions: ServiceConditions) {
  const done = () => new Response(null, { status: 204 });

  app.post(conditionsAddress, async ({ req }) => {
    conditions.add(await req.json());
    return done();
  });
  app.delete(conditionsAddress, () => {
    conditions.clear();
    return done();
  });
  app.delete('/sandbox/sessions', ({ var: { world } }) => {
    world.sessions.clear();
    return done();
  });

  app.get('/sandbox/names', ({ var: { world } }) => Response.json(sharedNamesIn(world)));
  app.get('/sandbox/outbox', ({ var: { world } }) => Response.json(world.outbox));
  /** Sets the clock: `{ now: "2026-03-06T09:00" }`. */
  app.post('/sandbox/clock', async ({ req, var: { world } }) => {
    world.setClock(new Date((await req.json()).now));
    return done();
  });
  /** Sets the number of a company's employees: `{ caid: "A10071", count: 5000 }`. */
  app.post('/sandbox/crew', async ({ req, var: { world } }) => {
    const { caid, count } = await req.json();
    const company = world.company(caid);
    if (!company) return new Response(null, { status: 404 });
    world.setHeadcount(company, count);
    return done();
  });
  /** Enables or disables features: `{ caid: "A10140", on: ["ADVANCEDSCHEDULING"], off: [] }`. */
  app.post('/sandbox/features', async ({ req, var: { world } }) => {
    const { caid, on = [], off = [] } = await req.json();
    const features = world.company(caid)?.features;
    if (!features) return new Response(null, { status: 404 });
    for (const name of on) features.set(name, true);
    for (const name of off) features.set(name, false);
    return done();
  });
}
