export const en = {
  'vandrel.app.time.card.places.open': 'Punch locations',
  'vandrel.app.time.card.places.title': 'Where people have punched',
  'vandrel.app.time.card.places.none': 'Nobody has punched with a location',
  'vandrel.app.time.card.places.failed': 'The locations could not be loaded.',
  'vandrel.app.time.card.places.at': '{0} at {1}',
  'vandrel.app.time.card.places.within': '± {0} ft',
  'vandrel.app.time.card.places.accuracy': 'How exact the location is',
  'vandrel.app.time.card.places.map': 'Map',
  'vandrel.app.time.card.places.map.none': 'There is nothing to show on a map: these places have no coordinates.',
  'vandrel.app.time.card.places.map.missing': 'North is up. There are no streets here, as no map service is connected.',
  'vandrel.app.time.card.places.map.feet': '{0} ft',
  'vandrel.app.time.card.places.map.miles': '{0} mi',
  'vandrel.app.time.card.trip.title': 'Trip',
  'vandrel.app.time.card.trip.open': 'View trip',
  'vandrel.app.time.card.trip.miles': '{0} mi',
  'vandrel.app.time.card.trip.total': '{0} miles in all',
};
export type Key = keyof typeof en;
