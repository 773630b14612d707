import type { Key } from './en';

export const es: Record<Key, string> = {
  'taxes.title': 'Centro de impuestos',
  'taxes.ein': 'EIN:',
  'taxes.einEnds': 'termina en {0}',
  'taxes.closed': 'No tiene acceso al centro de impuestos',
  'taxes.closedText': 'Un administrador de su empresa puede darle acceso.',

  'taxes.locked': 'Usted no puede cambiar esto',
  'taxes.lockedText': 'Un administrador de su empresa sí puede.',
  'taxes.print': 'Imprimir',
  'taxes.agency': 'Sobre {0}',
  'taxes.agency.state': 'Estado',
  'taxes.agency.taxes': 'Impuestos',
  'taxes.agency.number': 'Tipo de número',
  'taxes.agency.forms': 'Formato del número',
  'taxes.agency.time': 'Tiempo de trámite',
};
