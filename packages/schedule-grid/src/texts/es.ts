import type { Key } from './en';

export const es: Record<Key, string> = {
  'schedule.grid.today': 'Hoy',
  'schedule.grid.previousMonth': 'Mes anterior',
  'schedule.grid.nextMonth': 'Mes siguiente',
  'schedule.grid.earlier': 'Mostrar días anteriores',
  'schedule.grid.add': 'Agregar',
  'schedule.grid.keys': 'Las flechas llevan de uno a otro. Espacio recoge lo que se puede mover.',
  'schedule.grid.held': 'Muévalo con las flechas, y su final con Mayús. Espacio lo suelta, Escape lo devuelve a su lugar.',
  'schedule.grid.back': 'De vuelta en su lugar',
  'schedule.grid.draft': 'Borrador',
  'schedule.grid.need.none': 'No se necesita a nadie',
  'schedule.grid.need.below': 'Faltan personas',
  'schedule.grid.need.above': 'Más personas de las necesarias',
  'schedule.grid.need.met': 'Personas suficientes',
};
