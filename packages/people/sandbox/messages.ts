import { refuse } from '@vandrel/sandbox/area';
import { messagesIn } from '@vandrel/sandbox/refusals';
import { reply } from '@vandrel/sandbox/remote-object';

const en = {
  PEOPLE101: 'Enter a first and a last name.',
  PEOPLE102: 'A name has at most 80 characters.',
  PEOPLE103: 'Choose a day from which the name holds.',
  PEOPLE104: 'A change of this record waits for approval. Nothing else can be changed until then.',
  PEOPLE105: 'Somebody else has decided on this change meanwhile.',
  PEOPLE106: 'Whoever asks for a change can’t approve it.',
  PEOPLE107: 'Choose a JPEG or PNG picture of at most 5 MB.',
  PEOPLE108: 'Write down something first, in at most 2,000 characters.',
  PEOPLE109: 'This training is assigned already.',
  PEOPLE110: 'By a rule of the company, somebody else decides on this change. See it under Approvals.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  PEOPLE101: 'Escriba un nombre y un apellido.',
  PEOPLE102: 'Un nombre tiene 80 caracteres como máximo.',
  PEOPLE103: 'Elija el día a partir del cual vale el nombre.',
  PEOPLE104: 'Un cambio de esta ficha espera aprobación. Hasta entonces no se puede cambiar nada más.',
  PEOPLE105: 'Otra persona ya ha decidido sobre este cambio.',
  PEOPLE106: 'Quien pide un cambio no puede aprobarlo.',
  PEOPLE107: 'Elija una imagen JPEG o PNG de 5 MB como máximo.',
  PEOPLE108: 'Escriba algo primero, en 2000 caracteres como máximo.',
  PEOPLE109: 'Esta capacitación ya está asignada.',
  PEOPLE110: 'Según una regla de la empresa, otra persona decide sobre este cambio. Véalo en Aprobaciones.',
};

const message = messagesIn(en, es);

/** In words for the user. */
export const refuseWith = (id: Id, { language }: { language: 'en' | 'es' }, status = 422) => refuse(status, [message({ id }, language)]);
/** As remote operations say no. */
export const refuseRemote = (id: Id, { language }: { language: 'en' | 'es' }) => Response.json(reply(null, [message({ id }, language)]));
