import { type Routes, refuse } from '@vandrel/sandbox/area';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import type { PlaceWorker } from '../../src/places/places';
import { throwRefusal } from '../messages';
import { nameOf } from '../organizations/people';
import { type AreaRequest, forEditors, forViewers } from '../requests';

const workers = ({ company, book: { places } }: AreaRequest) => ({
  workers: peopleAndStartersOf(company).map((person): PlaceWorker => {
    const place = places.locationOf(person);
    return {
      workerId: person.weid,
      name: nameOf(person),
      ...(place && { locationId: place.primaryId.entityKey }),
    };
  }),
});
const isCountWanted = ({ parameters }: AreaRequest) => parameters['includeWorkerCount'] === 'true';

function save(asked: AreaRequest) {
  const { book, body, language, parameters } = asked;
  if (!body?.companyLocation)
    return refuse(400, { reason: 'Send the place as “companyLocation”.' });
  const saved = book.placeEditor.save(body.companyLocation, {
    isAddressConfirmed: body.skipAddressCleanse === true,
    language,
    key: parameters['locationId'],
  });
  return 'id' in saved ? throwRefusal(saved, asked) : saved;
}

const base = '/company-rem/:caid/locations';

export const placeRoutes: Routes<'company'> = {
  [`GET ${base}`]: forViewers('places', (asked) => {
    const { places } = asked.book;
    return {
      companyLocations: isCountWanted(asked)
        ? places.withWorkerCounts(places.allPlaces, places.locationOf)
        : places.allPlaces,
      hasLocations: places.locations.length > 0,
      usesOrgs: places.organizations.length > 0,
    };
  }),
  [`POST ${base}`]: forEditors('places', save),
  [`GET ${base}/workers`]: forViewers('places', workers),
  [`PUT ${base}/:locationId`]: forEditors('places', save),
  [`DELETE ${base}/:locationId`]: forEditors('places', (asked) => {
    const { places } = asked.book;
    const { locationId = '' } = asked.parameters;
    const companyLocation = places.find(locationId);
    places.remove(locationId);
    return { companyLocation };
  }),
  [`POST ${base}/:locationId/workers`]: forEditors('places', (asked) => {
    const refusal = asked.book.placeEditor.move(
      asked.parameters['locationId']!,
      asked.body?.workerIds ?? [],
    );
    return refusal ? throwRefusal(refusal, asked) : workers(asked);
  }),
  'GET /company-rem/:caid/positions': forViewers('positions', (asked) => {
    const { places } = asked.book;
    const { positions } = places;
    return {
      companyPositions: isCountWanted(asked)
        ? places.withWorkerCounts(positions, places.positionOf)
        : positions,
      hasPositions: positions.length > 0,
    };
  }),
};
