import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.options.yes': 'Sí',
  'setup.options.no': 'No',
  'setup.options.missing': 'Responda sí o no. Puede cambiarlo más tarde.',
  'setup.options.taxCredits': 'Créditos fiscales por personal nuevo',
  'setup.options.taxCredits.text':
    'Por algunos empleados nuevos el gobierno le baja los impuestos. Nosotros les preguntamos y lo solicitamos por usted.',
  'setup.options.taxCredits.ask': '¿Desea que busquemos créditos fiscales?',
  'setup.options.paycard': 'Tarjetas de pago',
  'setup.options.paycard.text': 'Quien no tiene cuenta bancaria recibe su pago en una tarjeta.',
  'setup.options.paycard.fee': 'Cada tarjeta cuesta {0} al mes.',
  'setup.options.paycard.ask': '¿Desea ofrecer tarjetas de pago?',
  'setup.options.address': 'Dirección física',
  'setup.options.address.text': 'Su correo llega a un apartado postal. Las agencias tributarias también deben saber dónde está su empresa.',
};
