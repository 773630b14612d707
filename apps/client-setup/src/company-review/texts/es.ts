import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.review.told': 'Lo que ingresó el cliente',
  'setup.review.told.text':
    'Compárelo con el contrato. El contacto y el calendario de pagos todavía se pueden corregir en la puesta en marcha del cliente.',
  'setup.review.name': 'Nombre legal',
  'setup.review.dba': 'Nombre comercial',
  'setup.review.address': 'Dirección legal',
  'setup.review.account': 'Cuenta bancaria',
  'setup.review.endsIn': '{0} •••• {1}',
  'setup.review.contact': 'Contacto principal',
  'setup.review.schedule': 'Calendario de pagos',
  'setup.review.from': 'primera fecha de pago: {0}',
  'setup.review.confirm': 'Todo es correcto',
};
