import type { Key } from './en';

export const es: Record<Key, string> = {
  'dashboard.title': 'Nos alegra verle, {0}',
  'dashboard.empty': 'Aquí estarán sus mosaicos. Mientras tanto, la navegación le lleva a todas partes.',
};
