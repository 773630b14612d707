import { createRefuseWith, refusalTranslator } from '@vandrel/sandbox/refusals';

const en = {
  PEOPLE101: 'Enter a first and a last name.',
  PEOPLE102: 'Use up to 80 characters.',
  PEOPLE103: 'Choose the effective date.',
  PEOPLE106: 'You can’t approve a change you requested.',
  PEOPLE107: 'Choose a JPEG or PNG picture of up to 5 MB.',
  PEOPLE108: 'Enter a note of up to 2,000 characters.',
  PEOPLE110:
    'Your company’s approval rules have someone else decide on this change. You can find it under Approvals.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  PEOPLE101: 'Escriba un nombre y un apellido.',
  PEOPLE102: 'Use 80 caracteres como máximo.',
  PEOPLE103: 'Elija desde cuándo es válido.',
  PEOPLE106: 'No puede aprobar un cambio que usted solicitó.',
  PEOPLE107: 'Elija una imagen JPEG o PNG de 5 MB como máximo.',
  PEOPLE108: 'Escriba una nota de hasta 2000 caracteres.',
  PEOPLE110:
    'Según las reglas de aprobación de su empresa, otra persona decide sobre este cambio. Lo encuentra en Aprobaciones.',
};

export const message = refusalTranslator(en, es);

/** Refuses a request with a message for the user. */
export const refuseWith = createRefuseWith(message);
