import { messagesIn, type Refusal as RefusalOf } from '@vandrel/sandbox/refusals';

const en = {
  TAXES301: 'There is no occupation code {0}. Check its first two digits.',
  TAXES302: 'Some of these people no longer work here. Choose once more who gets the code.',
  TAXES303: '{0} has got another occupation code meanwhile. Choose once more who gets this one.',
  TAXES304: '{0} has given the number meanwhile.',
  TAXES305: 'The checklist of quarter {0} of {1} is closed: its returns are on their way.',
  TAXES306: '{0} gives no such number. Write it like {1}.',
  TAXES307: 'Your employer organization sees to {0}.',
  TAXES308: 'Save your number with {0} first: we pay your taxes under it.',
  TAXES309: 'Your documents for {0} are signed, so nothing about them can be changed.',
  TAXES310: 'Somebody has chosen meanwhile that you pay {0} yourselves. Begin again to have us pay.',
  TAXES311: 'These documents have been replaced meanwhile. Open the page again to see the new ones.',
  TAXES312: 'The documents go out by email. Choose somebody who has a name and an email address.',
  TAXES313: 'Write a street address with its city, state and ZIP code. A post-office box isn’t one.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  TAXES301: 'No hay ningún código de ocupación {0}. Revise los dos primeros dígitos.',
  TAXES302: 'Algunas de estas personas ya no trabajan aquí. Elija otra vez quién recibe el código.',
  TAXES303: 'Mientras tanto, {0} recibió otro código de ocupación. Elija otra vez quién recibe este.',
  TAXES304: '{0} ya dio el número.',
  TAXES305: 'La lista del trimestre {0} de {1} está cerrada: sus declaraciones ya están en camino.',
  TAXES306: '{0} no da números así. Escríbalo como {1}.',
  TAXES307: 'Su organización de empleadores se ocupa de {0}.',
  TAXES308: 'Primero guarde su número de {0}: con él pagamos sus impuestos.',
  TAXES309: 'Sus documentos para {0} están firmados, así que ya no se pueden cambiar.',
  TAXES310: 'Mientras tanto, alguien decidió que ustedes mismos paguen a {0}. Empiece de nuevo para que paguemos nosotros.',
  TAXES311: 'Mientras tanto, estos documentos se reemplazaron. Abra la página otra vez para ver los nuevos.',
  TAXES312: 'Los documentos se envían por correo electrónico. Elija a alguien con nombre y correo electrónico.',
  TAXES313: 'Escriba una dirección con calle, ciudad, estado y código postal. Un apartado postal no sirve.',
};
export type Refusal = RefusalOf<Id>;
export const taxMessage = messagesIn(en, es);
