import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.review.told': 'Lo que nos ha dicho el cliente',
  'setup.review.told.text': 'Compárelo con el contrato. Lo que no sea correcto aún se puede cambiar en la configuración del cliente.',
  'setup.review.name': 'Nombre legal',
  'setup.review.dba': 'Nombre comercial',
  'setup.review.address': 'Dirección legal',
  'setup.review.account': 'Cuenta bancaria',
  'setup.review.endsIn': '{0} •••• {1}',
  'setup.review.contact': 'Contacto principal',
  'setup.review.schedule': 'Paga',
  'setup.review.from': 'por primera vez el {0}',
  'setup.review.confirm': 'Todo está bien',
};
