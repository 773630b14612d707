import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.legal.name': 'Nombre legal',
  'setup.legal.nameMissing': 'Escriba el nombre con el que está registrada su empresa.',
  'setup.legal.dba': 'Nombre comercial',
  'setup.legal.taxId': 'Número de identificación fiscal',
  'setup.legal.taxIdEnds': 'termina en {0}',
  'setup.legal.address': 'Dirección legal',
  'setup.legal.mailsToLegal': 'El correo va a la dirección legal',
  'setup.legal.mailing': 'Dirección postal',
  'setup.legal.other':
    'Esto ya estaba guardado, quizá por usted en otra ventana. Los nombres y la dirección legal que escribió aquí no se guardaron.',
  'setup.final.legal':
    'Revise los nombres y la dirección legal antes de continuar. Después solo podrá cambiar adónde va el correo.',
};
