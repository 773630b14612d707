import type { Key } from './en';

export const es: Record<Key, string> = {
  'schedule.grid.today': 'Hoy',
  'schedule.grid.previousMonth': 'Mes anterior',
  'schedule.grid.nextMonth': 'Mes siguiente',
  'schedule.grid.earlier': 'Mostrar días anteriores',
};
