import type { Key } from './en';

export const es: Record<Key, string> = {
  'taxes.title': 'Centro de impuestos',
  'taxes.ein': 'EIN:',
  'taxes.einEnds': 'termina en {0}',
  'taxes.closed': 'El centro de impuestos no está abierto para usted',
  'taxes.closedText': 'Un administrador de su empresa puede abrírselo.',
};
