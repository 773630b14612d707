import type { Key } from './en';

export const es: Record<Key, string> = {
  'vandrel.app.time.cards.layout.title': 'Columnas',
  'vandrel.app.time.cards.layout.current': 'Columnas: {0}',
  'vandrel.app.time.cards.layout.standard': 'Estándar',
  'vandrel.app.time.cards.layout.first': 'Predeterminado',
  'vandrel.app.time.cards.layout.inForce': 'en uso',
  'vandrel.app.time.cards.layout.makeFirst': 'Usar como predeterminado',
  'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast.default':
    'A partir de ahora, sus tarjetas de tiempo empiezan con estas columnas.',
};
