import { messagesOf } from '@vandrel/sandbox/refusals';

const texts = {
  BANK301: [
    'No bank can have the routing number {0}. Check it once more.',
    'Ningún banco puede tener el número de ruta {0}. Revíselo otra vez.',
  ],
  BANK302: ['{0} has this routing number already.', '{0} ya tiene este número de ruta.'],
  BANK303: ['Write down what the bank is called.', 'Escriba cómo se llama el banco.'],
  BANK304: ['A fraction form number ends like 56-1551/441.', 'Un número fraccionario termina como 56-1551/441.'],
  BANK305: [
    'Write down the whole address of the site: street, city, state and ZIP code.',
    'Escriba la dirección completa de la sucursal: calle, ciudad, estado y código postal.',
  ],
  BANK306: ['This is the only site of {0}. Add another one first.', 'Es la única sucursal de {0}. Agregue primero otra.'],
} as const;
export type BankFault = keyof typeof texts;
export const message = messagesOf(texts);
