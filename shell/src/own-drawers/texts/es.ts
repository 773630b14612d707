import type { en } from './en';

export const es: Record<keyof typeof en, string> = {
  'qel.landing.profile': 'Su perfil',
  'qel.landing.picture.user': 'Su imagen',
  'qel.landing.picture.company': 'Imagen de la empresa',
  'qel.landing.picture.user.text': 'Se muestra junto a su nombre.',
  'qel.landing.picture.company.text': 'Se muestra junto al nombre de la empresa.',
  'qel.landing.picture.user.saved': 'Su nueva imagen está guardada',
  'qel.landing.picture.company.saved': 'La nueva imagen de la empresa está guardada',
  'qel.landing.feedback': 'Enviar comentarios',
  'qel.landing.feedback.text':
    'Cuéntenos qué funciona bien y qué no. Si necesita ayuda con su cuenta, abra el centro de ayuda.',
  'qel.landing.feedback.email': 'Su correo electrónico',
  'qel.landing.feedback.email.wrong': 'Escriba una dirección de correo, como nombre@example.com.',
  'qel.landing.feedback.comment': 'Su comentario',
  'qel.landing.feedback.comment.missing': 'Escriba un comentario.',
  'qel.landing.feedback.send': 'Enviar',
  'qel.landing.feedback.sent': 'Gracias',
  'qel.landing.feedback.sent.text': 'Hemos recibido su comentario.',
};
