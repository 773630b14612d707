/*
 * Defines the reasons for which the tax sandbox refuses a request, with their texts in English and
 * Spanish. The English table sets the ids. The Spanish one and the type `Refusal` follow from it,
 * and `refuseWith` is built from both tables.
 */
import {
  createRefuseWith,
  type Refusal as RefusalOf,
  refusalTranslator,
} from '@vandrel/sandbox/refusals';

/**
 * Placeholders need the same meaning in both languages. In `TAXES305`, {0} is the quarter and {1}
 * the year, as in “quarter 2 of 2025”.
 */
const en = {
  TAXES301: 'There is no occupation code {0}. Check its first two digits.',
  TAXES302: 'Some of these employees no longer work here. Choose again who gets the code.',
  TAXES305: 'The checklist for quarter {0} of {1} is closed: its returns are being filed.',
  TAXES306: '{0} doesn’t use this format. Enter a number like {1}.',
  TAXES307: 'Your PEO handles {0}.',
  TAXES308: 'First save your number with {0}. We need it to pay your taxes.',
  TAXES311: 'These documents have been replaced. Reload the page to see the new ones.',
  TAXES312: 'We send the documents by email. Choose someone with a name and an email address.',
  TAXES313: 'Enter a street address with city, state and ZIP code, not a PO box.',
  TAXES314: '{0} has no email address, so we can’t send a reminder.',
};
type Id = keyof typeof en;
/**
 * Typed by the ids above, so the compiler reports a Spanish text that is missing or has an unknown
 * id.
 */
const es: Record<Id, string> = {
  TAXES301: 'No hay ningún código de ocupación {0}. Revise los dos primeros dígitos.',
  TAXES302: 'Algunas de estas personas ya no trabajan aquí. Elija otra vez quién recibe el código.',
  TAXES305: 'La lista del trimestre {0} de {1} está cerrada: sus declaraciones ya están en camino.',
  TAXES306: '{0} no da números así. Escríbalo como {1}.',
  TAXES307: 'Su organización empleadora (PEO) se ocupa de {0}.',
  TAXES308: 'Primero guarde su número de {0}: con él pagamos sus impuestos.',
  TAXES311:
    'Mientras tanto, estos documentos se reemplazaron. Abra la página otra vez para ver los nuevos.',
  TAXES312:
    'Los documentos se envían por correo electrónico. Elija a alguien con nombre y correo electrónico.',
  TAXES313:
    'Escriba una dirección con calle, ciudad, estado y código postal. Un apartado postal no sirve.',
  TAXES314: '{0} no tiene correo electrónico, así que no podemos enviar un recordatorio.',
};
/**
 * Limits refusals to the ids of this table: `{ id: 'TAXES312' }` compiles, a mistyped id doesn't.
 */
export type Refusal = RefusalOf<Id>;
export const refuseWith = createRefuseWith(refusalTranslator(en, es));
