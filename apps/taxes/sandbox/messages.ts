import { messagesIn, type Refusal as RefusalOf } from '@vandrel/sandbox/refusals';

const en = {
  TAXES301: 'There is no occupation code {0}. Check its first two digits.',
  TAXES302: 'Some of these people no longer work here. Choose once more who gets the code.',
  TAXES303: '{0} has got another occupation code meanwhile. Choose once more who gets this one.',
  TAXES304: '{0} has given the number meanwhile.',
  TAXES305: 'The checklist of quarter {0} of {1} is closed: its returns are on their way.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  TAXES301: 'No hay ningún código de ocupación {0}. Revise los dos primeros dígitos.',
  TAXES302: 'Algunas de estas personas ya no trabajan aquí. Elija otra vez quién recibe el código.',
  TAXES303: 'Mientras tanto, {0} recibió otro código de ocupación. Elija otra vez quién recibe este.',
  TAXES304: '{0} ya dio el número.',
  TAXES305: 'La lista del trimestre {0} de {1} está cerrada: sus declaraciones ya están en camino.',
};
export type Refusal = RefusalOf<Id>;
export const taxMessage = messagesIn(en, es);
