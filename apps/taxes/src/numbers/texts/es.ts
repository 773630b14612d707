import type { Key } from './en';

export const es: Record<Key, string> = {
  'taxes.numbers.title': 'Números de Seguro Social que faltan',
  'taxes.numbers.why':
    'Las agencias tributarias necesitan un número de cada persona a la que usted paga. Podemos pedírselo a sus empleados por correo electrónico.',
  'taxes.numbers.enter':
    'Si conoce un número, abra al empleado y escríbalo en sus datos personales.',
  'taxes.numbers.onlyLook':
    'Las agencias tributarias necesitan un número de cada persona a la que usted paga. Un administrador que puede cambiar los impuestos puede recordárselo a estos empleados.',
  'taxes.numbers.name': 'Nombre',
  'taxes.numbers.id': 'ID',
  'taxes.numbers.reminder': 'Recordatorio',
  'taxes.numbers.remind': 'Recordar',
  'taxes.numbers.reminded': 'Avisado',
  'taxes.numbers.notYet': 'Sin aviso todavía',
  'taxes.numbers.noId': 'Necesita antes un ID de empleado',
  'taxes.numbers.question': '¿Enviar un recordatorio a {0}?',
  'taxes.numbers.questionText':
    'Pediremos a {0} por correo electrónico su número de Seguro Social.',
  'taxes.numbers.done': 'Hemos enviado un recordatorio a {0}.',
  'taxes.numbers.failed': 'No pudimos enviar el recordatorio a {0}',
  'taxes.numbers.failedText': 'Inténtelo de nuevo en un momento. Nadie recibe dos recordatorios.',
  'taxes.numbers.none': 'No falta ningún número',
  'taxes.numbers.noneText': 'Aquí aparecen los empleados nuevos sin número.',
};
