import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.card.places.open': 'Ubicaciones de registro',
  'vandrel.app.time.card.places.title': 'Dónde registraron sus horas los empleados',
  'vandrel.app.time.card.places.none': 'No hay registros con ubicación',
  'vandrel.app.time.card.places.failed': 'No se pudieron cargar las ubicaciones.',
  'vandrel.app.time.card.places.at': '{0}, {1}',
  'vandrel.app.time.card.places.within': '± {0} pies',
  'vandrel.app.time.card.places.accuracy': 'Precisión de la ubicación',
  'vandrel.app.time.card.places.map': 'Mapa',
  'vandrel.app.time.card.places.map.none':
    'Estas ubicaciones no se pueden mostrar en un mapa porque no tienen coordenadas.',
  'vandrel.app.time.card.places.map.missing':
    'El norte está arriba. No se muestran calles porque no hay un servicio de mapas conectado.',
  'vandrel.app.time.card.places.map.feet': '{0} pies',
  'vandrel.app.time.card.places.map.miles': '{0} mi',
  'vandrel.app.time.card.trip.title': 'Viaje',
  'vandrel.app.time.card.trip.open': 'Ver el viaje',
  'vandrel.app.time.card.trip.miles': '{0} mi',
  'vandrel.app.time.card.trip.total': '{0} millas en total',
};
