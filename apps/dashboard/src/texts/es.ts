import type { Key } from './en';

export const es: Record<Key, string> = {
  'dashboard.title': 'Nos alegra verle, {0}',
  'dashboard.empty': 'Aquí no hay nada. La navegación le lleva a todas partes.',
  'dashboard.search': '¿Para qué cliente trabaja?',
  'dashboard.searchButton': 'Buscar un cliente',
};
