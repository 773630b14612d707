export const en = {
  'vandrel.app.time.card.places.open': 'Punch locations',
  'vandrel.app.time.card.places.title': 'Where employees punched',
  'vandrel.app.time.card.places.none': 'No punches with a location',
  'vandrel.app.time.card.places.failed': 'The locations couldn’t be loaded.',
  'vandrel.app.time.card.places.at': '{0} at {1}',
  'vandrel.app.time.card.places.within': '± {0} ft',
  'vandrel.app.time.card.places.accuracy': 'Location accuracy',
  'vandrel.app.time.card.places.map': 'Map',
  'vandrel.app.time.card.places.map.none':
    'These locations can’t be shown on a map because they have no coordinates.',
  'vandrel.app.time.card.places.map.missing':
    'North is up. Streets aren’t shown because no map service is connected.',
  'vandrel.app.time.card.places.map.feet': '{0} ft',
  'vandrel.app.time.card.places.map.miles': '{0} mi',
  'vandrel.app.time.card.trip.title': 'Trip',
  'vandrel.app.time.card.trip.open': 'View trip',
  'vandrel.app.time.card.trip.miles': '{0} mi',
  'vandrel.app.time.card.trip.total': '{0} miles total',
};
export type Key = keyof typeof en;
