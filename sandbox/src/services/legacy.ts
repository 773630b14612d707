/*
 * Serves small HTML pages to a frame, plus a script that passes clicks on to
 * `parent.legacyLanding`. The reports page lists the companies the user works for, and each
 * button's data attributes tell the script what to ask of the portal. The report route builds the
 * names and jobs from the world at each request, as a file or as a page. Opening the reports page
 * puts the session cookie's value in a set shared through the world, the `end` route takes it out,
 * and `/sandbox/classic` returns how many remain.
 */
import { escape as escaped } from 'es-toolkit';
import { getCookie } from 'hono/cookie';
import type { SandboxApp } from '../area';
import { type World, worksFor } from '../world';
import { sessionCookie } from './session';

/**
 * The sessions of the classic portal. There is one for each user who has opened a classic
 * application.
 */
const sessionsOf = (world: World) => world.sharedBook<Set<string>>('classic', () => new Set());

/** Returns a page in the style of the classic portal. */
export const classicPageMarkup = (title: string, body: string) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<title>${title}</title>
<style>
  body { margin: 0; padding: 24px; background: #fffdf4; font: 15px/1.5 system-ui, sans-serif; }
  h1 { margin: 0 0 16px; font-size: 24px; }
  button, input, select, textarea { padding: 6px 12px; border: 1px solid #857a55; border-radius: 4px; background: #fff; font: inherit; }
  table { border-collapse: collapse; } td, th { padding: 4px 12px; border: 1px solid #b9ad83; text-align: left; }
</style>
<h1>${title}</h1>
${body}
</html>`;

/**
 * A simple version of the classic portal. Its reports run in a frame of the new portal, and call
 * functions of the portal.
 */
export function addLegacyRoutes(app: SandboxApp) {
  const noStore = { 'cache-control': 'no-store' };

  app.get('/landing_remote/classic/reports', (context) => {
    const { world, session } = context.var;
    // The set holds cookie values, so opening the page twice in one session still counts as one.
    sessionsOf(world).add(getCookie(context, sessionCookie)!);
    const companies = world.companies.filter(({ caid }) => worksFor(session.user, caid));
    const rows = companies.map(
      ({ name, clientId, people }) =>
        `<tr><th>${escaped(name)}</th><td>${people.length} people</td>
         <td><button data-report="${clientId}">Download people</button> <button data-view="${clientId}">View people</button></td></tr>`,
    );
    const body = `<table>${rows.join('')}</table>
      <p><label>Filter <input></label>
      <p><button data-help="reports">Help</button> <button data-application="TASKS">Go to tasks</button>
      <script src="/landing_remote/classic/reports.js"></script>`;
    return context.html(classicPageMarkup('Classic reports', body), 200, noStore);
  });
  app.get('/landing_remote/classic/reports.js', (context) =>
    context.body(script, 200, { 'content-type': 'text/javascript' }),
  );
  app.get('/landing_remote/classic/report/:clientId', (context) => {
    const { world, session } = context.var;
    const company = world.company(context.req.param('clientId'), 'clientId');
    // An unknown client and a company the user doesn't work for get the same 403, so the answer
    // doesn't tell which ids exist.
    if (!company || !worksFor(session.user, company.caid)) return context.json({}, 403);
    const report = company.people
      .map((person) => `${person.lastName},${person.firstName},${person.job}`)
      .join('\n');
    if (context.req.query('view')) {
      // `classicPageMarkup` inserts title and body as they are, so both are escaped here. A name
      // such as "A & B" would otherwise be read as markup.
      const title = `People of ${escaped(company.name)}`;
      const page = classicPageMarkup(title, `<pre>${escaped(report)}</pre>`);
      return context.html(page, 200, noStore);
    }
    const disposition = `attachment; filename="people-${company.clientId}.csv"`;
    return context.body(report, 200, {
      ...noStore,
      'content-type': 'text/csv',
      'content-disposition': disposition,
    });
  });
  app.post('/landing_remote/classic/end', (context) => {
    sessionsOf(context.var.world).delete(getCookie(context, sessionCookie)!);
    return context.body(null, 204);
  });
  app.get('/landing_remote/classic', (context) =>
    context.html(
      classicPageMarkup('Classic portal', '<a href="/">Back to the new portal</a>'),
      200,
      noStore,
    ),
  );
  app.get('/qelHelp_static/*', (context) =>
    context.html(
      classicPageMarkup('Help', '<p>Reports open as files that your spreadsheet can read.'),
      200,
    ),
  );

  app.get('/sandbox/classic', (context) =>
    context.json({ sessions: sessionsOf(context.var.world).size }),
  );
}

/**
 * Runs in the browser, inside the frame. A click on an element without these data attributes
 * matches no condition and does nothing. In `openReport`, the listener sits on the parent, where
 * the new window's message arrives, and comparing `source` keeps a "ready" from another window
 * from setting off this report. The address is sent with `location.origin` as target, so the
 * browser delivers it only while the window is on the portal's own origin.
 */
const script = `
const { landing } = parent.legacyLanding;
addEventListener('click', ({ target }) => {
  const { report, view, help, application } = target.dataset;
  const address = '/landing_remote/classic/report/';
  if (report) landing.downloadReport(address + report);
  if (view) openReport('people-' + view, address + view + '?view=1');
  if (help) landing.navigateToHelpForMappingId(help);
  if (application) landing.launchApplication(application);
});

// The window must open directly at the click. It gets the report's address when it says that it is
// ready.
function openReport(token, address) {
  landing.openReportWindow(token);
  const opened = landing.reportWindows[token];
  parent.addEventListener('message', ({ source, data }) => {
    if (source === opened && data === 'ready') opened.postMessage(JSON.stringify({ location: address }), location.origin);
  });
}
`;
