import { forAnybody, forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import { allyDeskSiteId, type Feedback, type MarketingFeed } from '../src/records/tiles';

const marketing = '/sandbox/outside/marketing';
const allyDesk = '/sandbox/outside/ally-desk';

const news = {
  items: [
    {
      en: {
        title: 'Year end, one client at a time',
        text: 'A checklist to go through with each client.',
      },
      es: {
        title: 'Fin de año, cliente por cliente',
        text: 'Una lista para repasar con cada uno de sus clientes.',
      },
      link: `${marketing}/year-end`,
    },
    {
      en: { title: 'New clients until March', text: 'Their first two payrolls are free.' },
      es: { title: 'Clientes nuevos hasta marzo', text: 'Sus dos primeras nóminas son gratis.' },
      link: `${marketing}/new-clients`,
    },
  ],
} satisfies MarketingFeed;

/** The firm's marketing site, and the routes that receive data from the portal. */
export const firmRoutes: Routes<'dashboard'> = {
  // The portal requests this file without cookies, because it lies on another site.
  [`GET ${marketing}/assets/json/marketing-tile.json`]: forAnybody(() => news),
  [`GET ${marketing}/:page`]: forAnybody(({ parameters: { page } }) => {
    const item = news.items.find(({ link }) => link === `${marketing}/${page}`);
    return item ? outsidePage(item.en.title, `<p>${item.en.text}</p>`) : refuse(404);
  }),
  [`GET ${allyDesk}`]: forAnybody(() =>
    outsidePage('AllyDesk', '<p>Accountants and the companies that look for one.</p>'),
  ),
  'POST /feedback-rem/feedback': forUser(({ world, body }) => {
    const { name = '', email, message, custom = {} }: Partial<Feedback> = body ?? {};
    if (!email?.includes('@') || !message?.trim()) return refuse(400);
    const about = Object.entries(custom).map(([what, value]) => `${what}: ${value}`);
    world.send({
      to: 'feedback@example.com',
      subject: `Feedback from ${name} <${email}>`,
      text: [message, ...about].join('\n'),
    });
  }),
};
export const firmSites = {
  paths: { [allyDeskSiteId]: allyDesk },
  urlPrefix: { nonCdn: { 'tovlik.marketing.tile.url': marketing } },
};
