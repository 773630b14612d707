import { messagesOf } from '@vandrel/sandbox/refusals';

const texts = {
  LINK101: ['This passcode isn’t right. Check it once more.', 'Este código no es correcto. Revíselo otra vez.'],
  LINK102: ['This passcode no longer holds. Have a new one sent to you.', 'Este código ya no es válido. Pida que le enviemos otro.'],
  LINK103: [
    'There were too many wrong passcodes. Have a new one sent to you.',
    'Hubo demasiados códigos incorrectos. Pida que le enviemos otro.',
  ],
  LINK104: ['You’ve had many passcodes within an hour. Try again later.', 'Ha recibido muchos códigos en una hora. Inténtelo más tarde.'],
  LINK105: [
    'The company has no such contact of yours to send a passcode to.',
    'La empresa no tiene ese dato de contacto suyo para enviarle un código.',
  ],
  LINK106: ['This record belongs to somebody else’s sign-in.', 'Esta ficha pertenece al acceso de otra persona.'],
} as const;
export type LinkFault = keyof typeof texts;
export const message = messagesOf(texts);
