import { createRefuseWith, pairedRefusalTranslator, type Refusal } from '@vandrel/sandbox/refusals';

const texts = {
  BANK301: [
    '{0} isn’t a valid routing number. Check the number.',
    '{0} no es un número de ruta válido. Revíselo.',
  ],
  BANK303: ['Enter the name of the bank.', 'Escriba el nombre del banco.'],
  BANK304: [
    'A fraction form number ends like 56-1551/441.',
    'Un número fraccionario termina como 56-1551/441.',
  ],
  BANK305: [
    'Enter the complete address: street, city, state and ZIP code.',
    'Escriba la dirección completa: calle, ciudad, estado y código postal.',
  ],
  BANK306: [
    '{0} needs at least one address. Add another one first.',
    '{0} necesita al menos una dirección. Agregue primero otra.',
  ],
} as const;
export type BankRefusalReason = Refusal<keyof typeof texts>;
export const refuseWith = createRefuseWith(pairedRefusalTranslator(texts));
