import type { Key } from './en';

export const es: Record<Key, string> = {
  'schedule.grid.today': 'Hoy',
  'schedule.grid.previousMonth': 'Mes anterior',
  'schedule.grid.nextMonth': 'Mes siguiente',
  'schedule.grid.earlier': 'Mostrar días anteriores',
  'schedule.grid.add': 'Agregar',
  'schedule.grid.keys':
    'Use las flechas para desplazarse. Presione Espacio para tomar un elemento que se pueda mover.',
  'schedule.grid.held':
    'Muévalo con las flechas, o presione también Mayús para cambiar cuándo termina. Presione Espacio para soltarlo o Escape para cancelar.',
  'schedule.grid.back': 'Movimiento cancelado',
  'schedule.grid.draft': 'Borrador',
  'schedule.grid.need.none': 'No se necesita a nadie',
  'schedule.grid.need.below': 'Falta personal',
  'schedule.grid.need.above': 'Sobra personal',
  'schedule.grid.need.met': 'Personal completo',
};
