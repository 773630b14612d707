import { forAnybody, type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import type { World } from '@vandrel/sandbox/world';
import { compact, escape as escaped } from 'es-toolkit';
import { jobStates } from '../src/codes';
import { applyUrlOf } from './postings-pages';
import { isPublic } from './postings-phases';
import { bannerOf } from './preferences-banner';
import { portalSitePath, portalsOf } from './preferences-portal';

const portalPage = forAnybody(({ world, parameters }) => {
  const portal = portalsOf(world).find(({ urlName }) => urlName === parameters['urlName']);
  const company = portal && world.company(portal.caid);
  if (!company) return refuse(404);
  const book = world.book('postings', company);
  const now = book.now();
  const places = new Map(book.locations.map(({ id, name }) => [id, name]));
  const open = book.postings.filter(
    (posting) => posting.state === jobStates.active && isPublic(posting, now),
  );
  const jobs = open.map((posting) => {
    const { title, locationId } = posting.details;
    const place = places.get(locationId);
    return `<li><a href="${escaped(applyUrlOf(company.caid, posting))}">${escaped(title)}</a>${place ? ` · ${escaped(place)}` : ''}`;
  });
  const list =
    jobs.length > 0
      ? `<h2>Open jobs</h2><ul>${jobs.join('')}</ul>`
      : paragraphMarkup('There are no open jobs right now.');
  return outsidePage(
    portal.companyName,
    `${bannerOf(portal)}${paragraphMarkup(portal.description ?? '')}${list}`,
  );
});

const imageOf = (world: World, id: string | undefined) =>
  compact(portalsOf(world).flatMap(({ logo, photo }) => [logo, photo])).find(
    (image) => image.id === id,
  );

export const portalPageRoutes: Routes<'hiringPreferences'> = {
  [`GET ${portalSitePath}/:urlName`]: portalPage,
  [`GET ${portalSitePath}/images/:id`]: forAnybody(({ world, parameters }) => {
    const image = imageOf(world, parameters['id']);
    return image
      ? fileAnswer(image.content, image.type, 'inline', image.type.replace('/', '.'))
      : refuse(404);
  }),
};
