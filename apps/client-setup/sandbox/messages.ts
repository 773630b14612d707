import {
  createRefuseWith,
  type Refusal as RefusalOf,
  refusalTranslator,
} from '@vandrel/sandbox/refusals';

const en = {
  SETUP101: 'Another step has to be done first. Reload the page to see it.',
  SETUP301: 'Your company needs a super administrator. Assign this role to someone else first.',
  SETUP302:
    'Check the details. We need a first and last name and an email address. A phone number needs ten digits.',
  SETUP303: '{0} belongs to someone who already has access. Enter another email address.',
  SETUP304: 'Choose a role.',
  SETUP311: 'Choose the form you report wages on: 941, 943 or 944.',
  SETUP312: 'Choose why you don’t pay federal unemployment tax.',
  SETUP321: 'Choose what you’ve paid this year.',
  SETUP322: 'This option is available starting in October.',
  SETUP323: 'Choose the quarter when we start filing your taxes.',
  SETUP325: '{0} is too large. Send a file of up to {1} MB.',
  SETUP326: 'We can’t read {0}. Send a PDF, a spreadsheet, a text or a ZIP file with a short name.',
  SETUP327: 'Choose what the file contains.',
  SETUP328: 'We can’t read {0}. Send a PDF or a picture.',
  SETUP331: 'First accept our terms and confirm your legal information in the service agreement.',
  SETUP332: 'First choose who signs for the company.',
  SETUP333:
    'Check the signer’s details. We need a title, a first and last name and an email address. A phone number needs ten digits.',
  SETUP334: 'Some of the documents you chose aren’t signed yet.',
  SETUP335: 'We couldn’t confirm your identity. We’re working on it, and you can sign afterward.',
  SETUP341: 'The company’s name doesn’t match the one at the tax agency.',
  SETUP351: 'Choose yes or no for each option.',
  SETUP352: 'Enter a complete street address, not a PO box.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  SETUP101: 'Antes hay que hacer otro paso. Vuelva a cargar la página para verlo.',
  SETUP301:
    'La empresa necesita un superadministrador. Primero asigne esta función a otra persona.',
  SETUP302:
    'Revise al administrador: nombre, apellido, correo electrónico y diez dígitos si hay un teléfono.',
  SETUP303: '{0} es de alguien que ya tiene acceso. Escriba otro correo electrónico.',
  SETUP304: 'Elija una función.',
  SETUP311: 'Indique en qué formulario declara los salarios: 941, 943 o 944.',
  SETUP312: 'Elija por qué no paga el impuesto federal de desempleo.',
  SETUP321: 'Elija qué ha pagado este año.',
  SETUP322: 'Empezar el próximo año se puede elegir a partir de octubre.',
  SETUP323: 'Elija desde qué trimestre declaramos sus impuestos.',
  SETUP325: '{0} es demasiado grande. Envíe {1} MB como máximo.',
  SETUP326:
    'No podemos leer {0}. Envíe un PDF, una hoja de cálculo, un texto o un ZIP con un nombre corto.',
  SETUP327: 'Elija qué contiene el archivo.',
  SETUP328: 'No podemos leer {0}. Envíe un PDF o una imagen.',
  SETUP331:
    'Primero acepte nuestras condiciones y confirme sus datos legales, en el contrato de servicio.',
  SETUP332: 'Primero elija quién firma por la empresa.',
  SETUP333:
    'Revise quién firma: cargo, nombre, apellido, correo electrónico y diez dígitos si hay un teléfono.',
  SETUP334: 'Algunos de los documentos que eligió aún no están firmados.',
  SETUP335: 'No pudimos confirmar su identidad. Nos ocupamos de ello y después podrá firmar.',
  SETUP341: 'El nombre de la empresa no coincide con el de la agencia tributaria.',
  SETUP351: 'Elija sí o no en cada opción.',
  SETUP352: 'Escriba una dirección física completa, no un apartado postal.',
};
export type RefusalReason = RefusalOf<Id>;
export const setupMessage = refusalTranslator(en, es);
export const refuseWith = createRefuseWith(setupMessage);
