import { Hono } from 'hono';
import { getCookie } from 'hono/cookie';
import { Conditions } from './conditions';
import { availability } from './services/availability';
import { clientAccess } from './services/client-access';
import { communications } from './services/communications';
import { companyUsers } from './services/company-users';
import { landing } from './services/landing';
import { legacy } from './services/legacy';
import { payroll } from './services/payroll/payroll';
import { session, sessionCookie } from './services/session';
import { tasks } from './services/tasks';
import { userAccess } from './services/user-access';
import { type Session, World } from './world';

export interface Variables {
  world: World;
  /** Of the caller; there is none on the addresses that `session` leaves open. */
  session: Session;
}
export type Service = Hono<{ Variables: Variables }>;

/** Addresses that answer without a session. */
const open = [
  '/landing_remote/json',
  '/landing_remote/login',
  '/landing_remote/logout',
  '/landing_remote/internal-logout',
  '/landing_remote/oidc/',
  '/loginLite-rem/logout.do',
  '/htmlregistry.json',
  '/sandbox/',
];

export interface Sandbox {
  world: World;
  conditions: Conditions;
  fetch(request: Request): Response | Promise<Response>;
}

/** The remote services over a fresh sample world. */
export function createSandbox(): Sandbox {
  const world = new World();
  const conditions = new Conditions();
  const app: Service = new Hono<{ Variables: Variables }>();

  app.use(async (context, next) => {
    const { delay, status } = conditions.take(context.req.path);
    if (delay > 0) await new Promise((resolve) => setTimeout(resolve, delay));
    if (status) return context.json({ messages: [] }, status as 500);
    context.set('world', world);
    const current = world.sessions.get(getCookie(context, sessionCookie) ?? '');
    if (current) context.set('session', current);
    else if (!open.some((address) => context.req.path.startsWith(address))) return context.json({ messages: [] }, 401);
    await next();
  });

  // How a test, or a developer at the console, makes things go wrong.
  app.post('/sandbox/conditions', async (context) => {
    conditions.add(await context.req.json());
    return context.body(null, 204);
  });
  app.delete('/sandbox/conditions', (context) => {
    conditions.clear();
    return context.body(null, 204);
  });
  app.delete('/sandbox/sessions', (context) => {
    world.sessions.clear();
    return context.body(null, 204);
  });

  for (const service of services) service(app);

  return { world, conditions, fetch: (request) => app.fetch(request) };
}

/** Each answers the addresses of one remote service. Payroll is the first, as it adds to what others reply. */
const services = [payroll, session, landing, availability, clientAccess, legacy, communications, companyUsers, tasks, userAccess];
