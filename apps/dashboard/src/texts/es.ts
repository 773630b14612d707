import type { Key } from './en';

export const es: Record<Key, string> = {
  'dashboard.title': 'Nos alegra verle, {0}',
  'dashboard.empty': 'Aún no hay nada aquí. Use el menú para encontrar lo que necesita.',
  'dashboard.search': '¿Con qué cliente quiere trabajar?',
  'dashboard.searchButton': 'Buscar un cliente',
};
