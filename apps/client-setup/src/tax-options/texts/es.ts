import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.options.yes': 'Sí',
  'setup.options.no': 'No',
  'setup.options.missing': 'Elija sí o no. Puede cambiarlo hasta que envíe todo.',
  'setup.options.taxCredits': 'Créditos fiscales por empleados nuevos',
  'setup.options.taxCredits.text':
    'Algunos empleados nuevos pueden bajar sus impuestos. Les hacemos unas preguntas y lo solicitamos por usted.',
  'setup.options.taxCredits.ask': '¿Desea que busquemos créditos fiscales?',
  'setup.options.paycard': 'Tarjetas de pago',
  'setup.options.paycard.text': 'Los empleados sin cuenta bancaria reciben su pago en una tarjeta.',
  'setup.options.paycard.fee': 'Cada tarjeta cuesta {0} al mes.',
  'setup.options.paycard.ask': '¿Desea ofrecer tarjetas de pago?',
  'setup.options.address': 'Dirección física',
  'setup.options.address.text':
    'Su correo llega a un apartado postal. Las agencias tributarias también necesitan su dirección física.',
};
