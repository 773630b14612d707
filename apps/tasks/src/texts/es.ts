import type { Key } from './en';

export const es: Record<Key, string> = {
  'tasks.title': 'Tareas',
  'tasks.due': 'Para el {0}',
  'tasks.empty': 'No hay nada que hacer. Las tareas nuevas aparecen aquí.',
  'tasks.failed': 'Las tareas no se cargaron.',
  'tasks.retry': 'Intentar de nuevo',
};
