import { refuse } from '@vandrel/sandbox/area';
import { messagesOf } from '@vandrel/sandbox/refusals';

const texts = {
  HIRE401: ['Enter a first and a last name.', 'Escriba un nombre y un apellido.'],
  HIRE402: ['Check the email address.', 'Revise el correo electrónico.'],
  HIRE403: ['Somebody else has applied with this address.', 'Otra persona se postuló con esta dirección.'],
  HIRE404: ['The job has no such stage any more. Choose another one.', 'El puesto ya no tiene esa etapa. Elija otra.'],
  HIRE405: ['This candidate has been hired already.', 'Esta persona ya fue contratada.'],
  HIRE406: ['The file is larger than 25 MB.', 'El archivo ocupa más de 25 MB.'],
  HIRE407: ['Write something first, in at most 5,000 characters.', 'Escriba algo primero, en 5000 caracteres como máximo.'],
  HIRE408: ['Somebody you have chosen doesn’t work here any more.', 'Alguien de los elegidos ya no trabaja aquí.'],
  HIRE409: [
    'This was changed elsewhere since you opened it, so nothing was saved. See what is new, and save again.',
    'Esto se modificó en otro lugar desde que usted lo abrió, así que no se guardó nada. Vea los cambios y guarde otra vez.',
  ],
  HIRE410: ['Choose one to five stars.', 'Elija de una a cinco estrellas.'],
  HIRE411: ['Choose a company whose people you may add to.', 'Elija una empresa a la que pueda agregar personas.'],
  HIRE412: ['Choose how this candidate will work.', 'Elija cómo va a trabajar esta persona.'],
  HIRE413: ['A screening of this candidate is under way already.', 'Ya hay una verificación en curso de esta persona.'],
  HIRE414: ['The company has no account for screenings yet.', 'La empresa todavía no tiene una cuenta para verificaciones.'],
  HIRE415: ['The report isn’t ready yet.', 'El informe todavía no está listo.'],
  HIRE417: [
    'Somebody else has moved this candidate meanwhile. See where they stand now, and choose again.',
    'Mientras tanto, alguien cambió de etapa a esta persona. Vea dónde está ahora y elija otra vez.',
  ],
  HIRE416: ['Check the phone number.', 'Revise el número de teléfono.'],
} as const;
type Id = keyof typeof texts;
const message = messagesOf(texts);

/** In words for the user, and about the field where there is one. */
export const objectTo = (id: Id, { language }: { language: string }, status = 422, entityKey?: string): Response =>
  refuse(status, [message({ id }, language, entityKey ? { entityKey } : undefined)]);
