import { messagesIn, refusing } from '@vandrel/sandbox/refusals';
import { reply } from '@vandrel/sandbox/remote-object';

const en = {
  PEOPLE101: 'Enter a first and a last name.',
  PEOPLE102: 'Use up to 80 characters.',
  PEOPLE103: 'Choose the effective date.',
  PEOPLE104: 'A change to this record is pending approval. Nothing else can be changed until then.',
  PEOPLE105: 'Someone else has already decided on this change.',
  PEOPLE106: 'You can’t approve a change you requested.',
  PEOPLE107: 'Choose a JPEG or PNG picture of up to 5 MB.',
  PEOPLE108: 'Enter a note of up to 2,000 characters.',
  PEOPLE109: 'This training is already assigned.',
  PEOPLE110: 'Your company’s approval rules have someone else decide on this change. You can find it under Approvals.',
  PEOPLE111: 'This person has been paid already. Change the rate in the classic portal.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  PEOPLE101: 'Escriba un nombre y un apellido.',
  PEOPLE102: 'Use 80 caracteres como máximo.',
  PEOPLE103: 'Elija desde cuándo es válido.',
  PEOPLE104: 'Un cambio de esta ficha está pendiente de aprobación. Hasta entonces no se puede cambiar nada más.',
  PEOPLE105: 'Otra persona ya ha decidido sobre este cambio.',
  PEOPLE106: 'No puede aprobar un cambio que usted solicitó.',
  PEOPLE107: 'Elija una imagen JPEG o PNG de 5 MB como máximo.',
  PEOPLE108: 'Escriba una nota de hasta 2000 caracteres.',
  PEOPLE109: 'Esta capacitación ya está asignada.',
  PEOPLE110: 'Según las reglas de aprobación de su empresa, otra persona decide sobre este cambio. Lo encuentra en Aprobaciones.',
  PEOPLE111: 'Esta persona ya ha recibido un pago. Cambie la tarifa en el portal clásico.',
};

const message = messagesIn(en, es);

/** In words for the user. */
export const refuseWith = refusing(message);
/** As remote operations say no. */
export const refuseRemote = (id: Id, { language }: { language: 'en' | 'es' }) => Response.json(reply(null, [message({ id }, language)]));
