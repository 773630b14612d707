import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import type { User } from '@vandrel/sandbox/world';
import { escape as escaped } from 'es-toolkit';
import { type AreaRequest, nextStep, rightsOf } from './catalogue';

export const partnerSitePath = '/sandbox/outside/partners';

/**
 * The sample page of a partner. It also shows the parameters of its address, because the portal
 * adds its own to them.
 */
function page({ request, company, user, book, parameters }: AreaRequest): Response {
  const application = book.find(parameters['partner']) ?? refuse(404);
  const given = [...new URL(request.url).searchParams].map(
    ([name, value]) => `<tr><th>${escaped(name)}<td>${escaped(value)}</tr>`,
  );
  const step = stepFor(user, nextStep(application));
  return outsidePage(
    application.name,
    `<p>${escaped(company.name)}</p>${step}<table>${given.join('')}</table>`,
  );
}

function stepFor(user: User, step: string | undefined): string {
  if (!step) return '<p>Nothing to do here.</p>';
  if (!rightsOf(user).enabled) return `<p>${step}: ask your company’s administrator.</p>`;
  return `<form method="post"><button>${step}</button></form>`;
}

function takeStep(asked: AreaRequest): Response {
  const { book, user, parameters } = asked;
  const application = book.find(parameters['partner']) ?? refuse(404);
  if (!rightsOf(user).enabled) return refuse(403);
  // After a double click, the second request may find no further step.
  if (nextStep(application)) book.takeNextStep(application, user);
  return page(asked);
}

const picture = forUser(({ parameters: { partner = '' } }) => {
  const hue = [...partner].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 7);
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><path fill="hsl(${hue} 45% 40%)" d="M0 0h96v96H0z"/><circle cx="${30 + (hue % 36)}" cy="48" r="26" fill="hsl(${(hue * 7) % 360} 60% 82%)"/></svg>`;
  return new Response(drawing, {
    headers: { 'content-type': 'image/svg+xml', 'cache-control': 'private, max-age=86400' },
  });
});

const marketplace = forUser(({ companies, world }) => {
  const lists = companies.map((company) => {
    const { linked, promotable } = world.book('integrated applications', company);
    const open = [
      ...linked.filter(({ connectionStatus }) => connectionStatus === 'NOT_CONNECTED'),
      ...promotable,
    ];
    const links = open.map(
      ({ id, name }) =>
        `<li><a href="${partnerSitePath}/${id}?display-id=${encodeURIComponent(company.displayId)}">${escaped(name)}</a></li>`,
    );
    return `<h2>${escaped(company.name)}</h2><ul>${links.join('')}</ul>`;
  });
  return outsidePage('Marketplace', lists.join(''));
});

/** The partners' pages, which identify a company by its display id. */
export const partnerPageRoutes: Routes<'integrated applications'> = {
  [`GET ${partnerSitePath}`]: marketplace,
  [`GET ${partnerSitePath}/online-support`]: forUser(() =>
    outsidePage('Support for partners', '<p>Ask here how a client’s application is set up.</p>'),
  ),
  [`GET ${partnerSitePath}/:partner`]: page,
  [`POST ${partnerSitePath}/:partner`]: takeStep,
  [`GET ${partnerSitePath}/:partner/picture`]: picture,
};
