import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.card.places.open': 'Lugares de registro',
  'vandrel.app.time.card.places.title': 'Dónde se registraron las personas',
  'vandrel.app.time.card.places.none': 'Nadie se registró con una ubicación',
  'vandrel.app.time.card.places.failed': 'No se pudieron cargar los lugares.',
  'vandrel.app.time.card.places.at': '{0}, {1}',
  'vandrel.app.time.card.places.within': '± {0} pies',
  'vandrel.app.time.card.places.accuracy': 'Qué tan exacta es la ubicación',
  'vandrel.app.time.card.places.map': 'Mapa',
  'vandrel.app.time.card.places.map.none': 'No hay nada que mostrar en un mapa: estos lugares no tienen coordenadas.',
  'vandrel.app.time.card.places.map.missing': 'El norte está arriba. No se ven calles, porque no hay un servicio de mapas conectado.',
  'vandrel.app.time.card.places.map.feet': '{0} pies',
  'vandrel.app.time.card.places.map.miles': '{0} mi',
  'vandrel.app.time.card.trip.title': 'Viaje',
  'vandrel.app.time.card.trip.open': 'Ver el viaje',
  'vandrel.app.time.card.trip.miles': '{0} mi',
  'vandrel.app.time.card.trip.total': '{0} millas en total',
};
