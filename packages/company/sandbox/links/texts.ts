import { createRefuseWith, pairedRefusalTranslator } from '@vandrel/sandbox/refusals';

const texts = {
  LINK101: [
    'This passcode isn’t right. Check it and try again.',
    'Este código no es correcto. Revíselo otra vez.',
  ],
  LINK102: [
    'This passcode has expired. Request a new one.',
    'Este código ya no es válido. Pida que le enviemos otro.',
  ],
  LINK103: [
    'You’ve entered too many wrong passcodes. Request a new one.',
    'Hubo demasiados códigos incorrectos. Pida que le enviemos otro.',
  ],
  LINK104: [
    'You’ve requested too many passcodes. Try again in an hour.',
    'Ha solicitado demasiados códigos. Inténtelo de nuevo en una hora.',
  ],
  LINK105: [
    'The company doesn’t have these contact details for you. Choose others.',
    'La empresa no tiene ese dato de contacto suyo. Elija otro.',
  ],
  LINK106: [
    'This record is linked to someone else’s sign-in.',
    'Esta ficha está vinculada al acceso de otra persona.',
  ],
} as const;
export type LinkFault = keyof typeof texts;
export const refuseWith = createRefuseWith(pairedRefusalTranslator(texts));
