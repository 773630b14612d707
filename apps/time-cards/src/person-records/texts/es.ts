import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.card.changes.title': 'Cambios: {0}',
  'vandrel.app.time.card.changes.none': 'No hay cambios registrados',
  'vandrel.app.time.card.changes.added': 'Agregado',
  'vandrel.app.time.card.changes.edited': 'Cambiado',
  'vandrel.app.time.card.changes.by': 'Por {0}',
};
