import { messagesIn, type Refusal as RefusalOf } from '@vandrel/sandbox/refusals';

const en = {
  SETUP101: 'Something else has to be done first. See what is new.',
  SETUP102: 'Somebody else has done this already.',
  SETUP301: 'A company needs a super administrator. Give somebody else this role first.',
  SETUP302: 'Check the administrator: first and last name, an email address, and ten digits if there is a phone number.',
  SETUP303: '{0} belongs to somebody who has access already. Enter another email address.',
  SETUP304: 'Choose a role.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  SETUP101: 'Primero hay que hacer otra cosa. Vea los cambios.',
  SETUP102: 'Otra persona ya hizo esto.',
  SETUP301: 'La empresa necesita un superadministrador. Primero dé este papel a otra persona.',
  SETUP302: 'Revise al administrador: nombre, apellido, correo electrónico y diez dígitos si hay un teléfono.',
  SETUP303: '{0} es de alguien que ya tiene acceso. Escriba otro correo electrónico.',
  SETUP304: 'Elija un papel.',
};
export type Refusal = RefusalOf<Id>;
export const setupMessage = messagesIn(en, es);
