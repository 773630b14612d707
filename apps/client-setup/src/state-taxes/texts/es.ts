import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.stateTaxes.place': 'Los impuestos estatales y locales tienen su propia página',
  'setup.stateTaxes.place.text': 'Cuando termine, volverá aquí.',
  'setup.stateTaxes.open': 'Abrir los impuestos estatales y locales',
};
