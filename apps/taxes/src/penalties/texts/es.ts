import type { Key } from './en';

export const es: Record<Key, string> = {
  'taxes.penalties.title': 'Seguimiento de multas',
  'taxes.penalties.submit': 'Enviar un aviso',
  'taxes.penalties.open': 'Avisos abiertos',
  'taxes.penalties.openText': 'Los estamos resolviendo con las agencias tributarias.',
  'taxes.penalties.closed': 'Avisos cerrados',
  'taxes.penalties.closedText': 'Resueltos en el último año.',
  'taxes.penalties.agency': 'Agencia tributaria',
  'taxes.penalties.tax': 'Impuesto',
  'taxes.penalties.period': 'Período',
  'taxes.penalties.amount': 'Importe',
  'taxes.penalties.received': 'Recibido',
  'taxes.penalties.closedOn': 'Cerrado',
  'taxes.penalties.status': 'Estado',
  'taxes.penalties.none': 'Todo en orden',
  'taxes.penalties.openNone': 'No hay avisos abiertos.',
  'taxes.penalties.closedNone': 'En el último año no se cerró ningún aviso.',
  'taxes.penalties.help': '¿Ha recibido un aviso?',
  'taxes.penalties.new': 'Uno nuevo',
  'taxes.penalties.newText':
    'Envíenos todas sus páginas cuanto antes. Los intereses pueden crecer cada día.',
  'taxes.penalties.known': 'Uno de las listas de arriba',
  'taxes.penalties.knownText': 'Pregunte a nuestro equipo de multas:',
};
