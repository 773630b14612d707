import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.stateTaxes.place': 'Los impuestos estatales y locales están en otra página',
  'setup.stateTaxes.place.text': 'Cuando termine allí, volverá aquí.',
  'setup.stateTaxes.open': 'Abrir los impuestos',
};
