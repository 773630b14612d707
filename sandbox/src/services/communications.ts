import type { Context } from 'hono';
import type { Service, Variables } from '../sandbox';
import type { World } from '../world';

interface Communication {
  id: string;
  commType: 'UPDATE';
  commContent: { title: string; description: string; firstVisibleDate: string };
  interactionState: { readDate?: string };
}

const hour = 3_600_000;

/** For the administrators of a company, and for its employees. */
const samples: Record<string, readonly [title: string, description: string, hoursAgo: number][]> = {
  'ADMIN A10071': [
    ['New state tax rates for January', 'Payrolls with a check date from January 1 use them by themselves.', 3],
    ['Your bank has confirmed the direct deposit account', 'The next payroll is paid from it.', 26],
  ],
  'ADMIN A10088': [['Year-end forms are due on January 31', 'Check the addresses of your people before we print them.', 49]],
  'PERSONAL A10071': [
    ['Your December pay statement is ready', 'You find it under your pay.', 5],
    ['The bakery is closed on January 1', 'Have a good start into the year.', 72],
  ],
};

function communicationsOf(world: World, guid: string, mode: string, caid: string): Communication[] {
  return world.part(`communications ${guid} ${mode} ${caid}`, () =>
    (samples[`${mode} ${caid}`] ?? []).map(([title, description, hoursAgo], index) => ({
      id: `${mode}-${caid}-${index}`,
      commType: 'UPDATE' as const,
      commContent: { title, description, firstVisibleDate: new Date(Date.now() - hoursAgo * hour).toISOString() },
      // The first is the news.
      interactionState: { readDate: index === 0 ? undefined : new Date().toISOString() },
    })),
  );
}

/** What the firm has to tell each user, by company and role. */
export function communications(app: Service) {
  const base = '/inappcommunication-rem/user/communications';
  const companyOf = ({ req }: Context) => req.query('caid') ?? req.query('recipientCaid') ?? '';
  const own = (context: Context<{ Variables: Variables }>) =>
    communicationsOf(context.var.world, context.var.session.user.guid, context.req.query('mode') ?? '', companyOf(context));

  app.use(`${base}/*`, async (context, next) => {
    if (!context.var.session.user.caids.includes(companyOf(context))) return context.json({ errors: [] }, 403);
    await next();
  });
  app.get(`${base}/unread-status`, (context) =>
    context.json({ hasUnreadNotifications: own(context).some((one) => !one.interactionState.readDate), hasUnreadMessages: false }),
  );
  app.get(`${base}/search`, (context) => {
    const communications = own(context);
    return communications.length > 0 ? context.json({ communications, recipient: null }) : context.body(null, 204);
  });
  app.patch(base, async (context) => {
    const [{ path }] = await context.req.json();
    if (path !== '/interactionState/readDate') return context.json({ errors: [] }, 400);
    for (const one of own(context)) one.interactionState.readDate ??= new Date().toISOString();
    return context.body(null, 204);
  });
}
