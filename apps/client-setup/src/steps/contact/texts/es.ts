import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.contact.who': '¿Quién es el contacto principal?',
  'setup.contact.me': 'Yo, {0}',
  'setup.contact.present': 'El contacto actual',
  'setup.contact.changed': 'La misma persona, con otros datos',
  'setup.contact.changedText': 'Corrija su nombre o cómo comunicarnos.',
  'setup.contact.other': 'Otra persona',
  'setup.contact.otherText': 'Díganos quién es y cómo comunicarnos con esa persona.',
  'setup.contact.nobody':
    'Su empresa todavía no tiene un contacto principal. Díganos a quién llamar.',
  'setup.contact.firstName': 'Nombre',
  'setup.contact.firstNameMissing': 'Escriba un nombre.',
  'setup.contact.lastName': 'Apellido',
  'setup.contact.lastNameMissing': 'Escriba un apellido.',
  'setup.contact.email': 'Correo electrónico',
  'setup.contact.emailWrong': 'Escriba una dirección como ana@example.com.',
  'setup.contact.phone': 'Número de teléfono',
  'setup.contact.phoneWrong': 'Escriba diez cifras, por ejemplo 614 555 0100.',
  'setup.contact.none':
    'El nuevo contacto principal no se guardó, y quizá ya no haya uno anterior. Elija “Continuar” otra vez.',
};
