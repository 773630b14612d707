import type { Key } from './en';

export const es: Record<Key, string> = {
  'tasks.title': 'Tareas',
  'tasks.none': 'Está al día',
  'tasks.noneText':
    'Aquí aparecerán los pendientes, las solicitudes y las aprobaciones que requieran su atención.',
};
