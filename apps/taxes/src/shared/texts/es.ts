import type { Key } from './en';

export const es: Record<Key, string> = {
  'taxes.title': 'Centro de impuestos',
  'taxes.ein': 'EIN:',
  'taxes.einEnds': 'termina en {0}',
  'taxes.closed': 'El centro de impuestos no está abierto para usted',
  'taxes.closedText': 'Un administrador de su empresa puede abrírselo.',

  'taxes.locked': 'Usted no puede cambiar esto',
  'taxes.lockedText': 'Un administrador de su empresa sí puede.',
  'taxes.print': 'Imprimir',
  'taxes.agency': 'Sobre {0}',
  'taxes.agency.state': 'Estado',
  'taxes.agency.taxes': 'Para',
  'taxes.agency.number': 'Cómo llama a su número',
  'taxes.agency.forms': 'Cómo lo escribe',
  'taxes.agency.time': 'Cuánto tarda',
};
