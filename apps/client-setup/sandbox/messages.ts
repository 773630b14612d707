import { messagesIn, type Refusal as RefusalOf } from '@vandrel/sandbox/refusals';

const en = {
  SETUP101: 'Something else has to be done first. See what is new.',
  SETUP102: 'Somebody else has done this already.',
  SETUP301: 'A company needs a super administrator. Give somebody else this role first.',
  SETUP302: 'Check the administrator: first and last name, an email address, and ten digits if there is a phone number.',
  SETUP303: '{0} belongs to somebody who has access already. Enter another email address.',
  SETUP304: 'Choose a role.',
  SETUP311: 'Say on which form you report wages: 941, 943 or 944.',
  SETUP312: 'Choose why you don’t pay federal unemployment tax.',
  SETUP321: 'Choose what becomes of your earlier payrolls.',
  SETUP322: 'You can choose to begin next year from October on.',
  SETUP323: 'Choose the quarter from which on we file your taxes.',
  SETUP324: 'There is another file with the name {0}. Rename this one.',
  SETUP325: '{0} is too large. Send at most 20 MB.',
  SETUP326: 'We can’t read {0}. Send a PDF, a spreadsheet, a text or a ZIP file with a short name.',
  SETUP327: 'Tick what stands in the file.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  SETUP101: 'Primero hay que hacer otra cosa. Vea los cambios.',
  SETUP102: 'Otra persona ya hizo esto.',
  SETUP301: 'La empresa necesita un superadministrador. Primero dé este papel a otra persona.',
  SETUP302: 'Revise al administrador: nombre, apellido, correo electrónico y diez dígitos si hay un teléfono.',
  SETUP303: '{0} es de alguien que ya tiene acceso. Escriba otro correo electrónico.',
  SETUP304: 'Elija un papel.',
  SETUP311: 'Indique en qué formulario declara los salarios: 941, 943 o 944.',
  SETUP312: 'Elija por qué no paga el impuesto federal de desempleo.',
  SETUP321: 'Elija qué pasa con sus nóminas anteriores.',
  SETUP322: 'Empezar el próximo año se puede elegir a partir de octubre.',
  SETUP323: 'Elija desde qué trimestre declaramos sus impuestos.',
  SETUP324: 'Ya hay otro archivo con el nombre {0}. Cambie el nombre de este.',
  SETUP325: '{0} es demasiado grande. Envíe 20 MB como máximo.',
  SETUP326: 'No podemos leer {0}. Envíe un PDF, una hoja de cálculo, un texto o un ZIP con un nombre corto.',
  SETUP327: 'Marque lo que contiene el archivo.',
};
export type Refusal = RefusalOf<Id>;
export const setupMessage = messagesIn(en, es);
