import { type Routes, refuse } from '@vandrel/sandbox/area';
import { staffOf } from '@vandrel/sandbox/companies';
import type { PlaceWorker } from '../../src/places/places';
import { refuseWith } from '../messages';
import { nameOf } from '../organizations/people';
import { type Asked, changing, looking } from '../requests';

const workers = ({ company, book: { places } }: Asked) => ({
  workers: staffOf(company).map((person): PlaceWorker => {
    const place = places.locationOf(person);
    return { workerId: person.weid, name: nameOf(person), ...(place && { locationId: place.primaryId.entityKey }) };
  }),
});
const withCounts = ({ parameters }: Asked) => parameters['includeWorkerCount'] === 'true';

function save(asked: Asked) {
  const { book, body, language, parameters } = asked;
  if (!body?.companyLocation) return refuse(400, [], 'Send the place as “companyLocation”.');
  const saved = book.placeChanges.save(body.companyLocation, body.skipAddressCleanse === true, language, parameters['locationId']);
  return 'id' in saved ? refuseWith(saved, asked) : saved;
}

const all = '/company-rem/:caid/locations';

/** The places of a company, who works there, and as what. */
export const locations: Routes<'company'> = {
  [`GET ${all}`]: looking('places', (asked) => {
    const { places } = asked.book;
    return {
      companyLocations: withCounts(asked) ? places.counted(places.all, places.locationOf) : places.all,
      hasLocations: places.locations.length > 0,
      usesOrgs: places.organizations.length > 0,
    };
  }),
  [`POST ${all}`]: changing('places', save),
  [`GET ${all}/workers`]: looking('places', workers),
  [`PUT ${all}/:locationId`]: changing('places', save),
  [`DELETE ${all}/:locationId`]: changing('places', (asked) => {
    const { places } = asked.book;
    const { locationId = '' } = asked.parameters;
    const companyLocation = places.find(locationId);
    places.remove(locationId);
    return { companyLocation };
  }),
  [`POST ${all}/:locationId/workers`]: changing('places', (asked) => {
    const refusal = asked.book.placeChanges.move(asked.parameters['locationId']!, asked.body?.workerIds ?? []);
    return refusal ? refuseWith(refusal, asked) : workers(asked);
  }),
  'GET /company-rem/:caid/positions': looking('positions', (asked) => {
    const { places } = asked.book;
    const { positions } = places;
    return {
      companyPositions: withCounts(asked) ? places.counted(positions, places.positionOf) : positions,
      hasPositions: positions.length > 0,
    };
  }),
};
