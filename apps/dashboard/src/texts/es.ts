import type { Key } from './en';

export const es: Record<Key, string> = {
  'dashboard.title': 'Nos alegra verle, {0}',
  'dashboard.empty': 'Aquí no hay nada pendiente para usted. La navegación le lleva a todas partes.',
  'dashboard.search': '¿Para qué cliente trabaja?',
  'dashboard.searchButton': 'Buscar un cliente',
  'companies.title': 'Sus clientes',
  'companies.empty': 'Ninguna empresa le ha dado acceso todavía.',
  'notifications.title': 'Notificaciones',
  'notifications.all': 'Todas las notificaciones',
  'notifications.empty': 'Está al día. Aquí aparecerán sus novedades.',
  'notifications.unread': 'Sin leer:',
};
