import { createRefuseWith, pairedRefusalTranslator } from '@vandrel/sandbox/refusals';

const texts = {
  HIRE401: ['Enter a first and a last name.', 'Escriba un nombre y un apellido.'],
  HIRE402: ['Check the email address.', 'Revise el correo electrónico.'],
  HIRE403: [
    'Someone else has already applied with this address.',
    'Otra persona se postuló con esta dirección.',
  ],
  HIRE404: [
    'This stage no longer exists. Choose another one.',
    'Esta etapa ya no existe. Elija otra.',
  ],
  HIRE406: ['The file is larger than 25 MB.', 'El archivo ocupa más de 25 MB.'],
  HIRE407: [
    'Enter some text, up to 5,000 characters.',
    'Escriba algo, con un máximo de 5,000 caracteres.',
  ],
  HIRE408: [
    'Someone you chose no longer works here.',
    'Alguien a quien eligió ya no trabaja aquí.',
  ],
  HIRE410: ['Choose one to five stars.', 'Elija de una a cinco estrellas.'],
  HIRE411: [
    'Choose a company you can add people to.',
    'Elija una empresa a la que pueda agregar personas.',
  ],
  HIRE412: ['Choose a worker type.', 'Elija un tipo de trabajador.'],
  HIRE414: [
    'Your company doesn’t have a screening account yet.',
    'Su empresa todavía no tiene una cuenta para verificaciones.',
  ],
  HIRE415: ['The report isn’t ready yet.', 'El informe todavía no está listo.'],
  HIRE416: ['Check the phone number.', 'Revise el número de teléfono.'],
} as const;
export const refuseWith = createRefuseWith(pairedRefusalTranslator(texts));
