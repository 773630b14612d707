import { CalendarDate } from '@vandrel/framework/calendar-date';
import { messagesIn } from '@vandrel/sandbox/refusals';

const en = {
  GONE201: 'The company has no “{0}”. Choose something else.',
  GONE202: 'Someone else has already removed this.',
  DAY203: '“{0}” isn’t a date. Enter one like 3/31/2026.',
  DAY204: 'It can’t end before it starts.',
  SHIFT205: 'The shift “{0}” starts on {1}. Choose that date or a later one.',
  JOB206: 'Enter a job name.',
  JOB207: 'There’s already a job “{0}” at that time.',
  FILE208: 'This file has no jobs in it.',
  FILE209: 'The file needs a column for the job names. Name it “{0}”.',
  FILE210: 'The file is larger than 5 MB.',
  STATUS120: 'There’s already a labor assignment like this: {0}.',
  LABOR211: 'Enter a name for the assignment.',
  LABOR212: 'Choose a location, an organization or a position.',
  LABOR213: '“{0}” starts on {1}. Choose that date or a later one.',
  LABOR214: '{0} isn’t a valid pay rate. Enter a different one.',
  DELIVERY215: '{0} doesn’t deliver to PO boxes. Choose USPS.',
  DELIVERY216: 'This delivery method isn’t available. Choose another one.',
  DELIVERY217: '{0} isn’t a check date. Choose another one.',
  ADDRESS220: 'Enter the complete address: street or PO box, city, state and ZIP code.',
  ADDRESS221: '{0} isn’t a ZIP code in {1}.',
  ADDRESS222: 'Enter the street number, too.',
  PROFILE223: 'Enter the company’s name.',
  BANK225: 'We couldn’t find a bank with the routing number {0}. Check the number.',
  BANK226: 'Check the account. Its number has 4 to 17 digits, and the next check needs a number, too.',
  CONTACT228: 'Check the contact. We need a first and last name, an email address and a ten-digit phone number.',
  PLACE230: 'Enter a name for the address.',
  PLACE231: 'No one can work at a PO box. Enter a street address.',
  UNIT234: 'Enter a name for the organization.',
  UNIT236: 'You can’t add anything below “{0}”.',
  UNIT239: '{0} doesn’t work at any location of this organization.',
  UNIT240: '“{0}” ends before that.',
  TAX241: 'This isn’t a tax ID for {0}. It needs {1} digits.',
  TAX242: 'Enter the rate as a percentage, such as 2.7.',
  LOGO244: 'Choose a PNG or JPEG picture of up to 5 MB.',
  SEASON245: 'Choose the first and last day of the season.',
  ROW247: 'Fill this in.',
  FUND252: 'There has to be a default account. Make another account the default first.',
  ROW248: 'We don’t know a state named “{0}”. Check the spelling.',
  ROW249: '{0} is the ZIP code of {1}.',
  ROW250: 'Enter a ten-digit phone number.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  GONE201: 'La empresa no tiene “{0}”. Elija otra cosa.',
  GONE202: 'Otra persona ya lo eliminó.',
  DAY203: '“{0}” no es una fecha. Escríbala así: 3/31/2026.',
  DAY204: 'Terminaría antes de empezar.',
  SHIFT205: 'El turno “{0}” no empieza hasta el {1}.',
  JOB206: 'Escriba un nombre para el trabajo.',
  JOB207: 'Ya hay un trabajo “{0}” en esas fechas.',
  FILE208: 'No hay trabajos en el archivo.',
  FILE209: 'El archivo necesita una columna con los nombres de los trabajos. Llámela “{0}”.',
  FILE210: 'El archivo pesa más de 5 MB.',
  STATUS120: 'Ya hay una asignación laboral como esta: {0}.',
  LABOR211: 'Escriba un nombre para la asignación.',
  LABOR212: 'Elija una ubicación, una organización o un puesto.',
  LABOR213: '“{0}” no empieza hasta el {1}.',
  LABOR214: 'No se puede pagar a nadie una tarifa de {0}.',
  DELIVERY215: '{0} no entrega en apartados postales. Elija USPS.',
  DELIVERY216: 'Este método de entrega no está disponible. Elija otro.',
  DELIVERY217: 'El {0} no es una fecha de pago. Elija otra.',
  ADDRESS220: 'Escriba la dirección completa: calle o apartado postal, ciudad, estado y código postal.',
  ADDRESS221: '{0} no es un código postal de {1}.',
  ADDRESS222: 'Falta el número de la calle.',
  PROFILE223: 'Escriba el nombre de la empresa.',
  BANK225: 'No encontramos ningún banco con el número de ruta {0}. Revíselo.',
  BANK226: 'Revise la cuenta: su número tiene de 4 a 17 dígitos, y el próximo cheque también lleva número.',
  CONTACT228: 'Revise el contacto: nombre, apellido, correo electrónico y un teléfono de diez dígitos.',
  PLACE230: 'Escriba un nombre para la dirección.',
  PLACE231: 'Nadie puede trabajar en un apartado postal. Escriba la calle.',
  UNIT234: 'Escriba un nombre para la organización.',
  UNIT236: 'No puede haber nada por debajo de “{0}”.',
  UNIT239: '{0} no trabaja en ninguna ubicación de esta organización.',
  UNIT240: '“{0}” termina antes.',
  TAX241: 'Este no es un número fiscal de {0}: tiene {1} dígitos.',
  TAX242: 'La tasa es un porcentaje, como 2.7.',
  LOGO244: 'Elija una imagen de 5 MB como máximo, en PNG o JPEG.',
  SEASON245: 'Elija el primer y el último día de la temporada.',
  ROW247: 'Complete este dato.',
  FUND252: 'Debe haber una cuenta predeterminada. Elija primero otra como predeterminada.',
  ROW248: 'No hay ningún estado “{0}”.',
  ROW249: '{0} es el código postal de {1}.',
  ROW250: 'Un número de teléfono tiene diez dígitos.',
};

const messageIn = messagesIn(en, es);

export interface Refusal {
  id: Id;
  args?: readonly (string | CalendarDate)[];
  /** What of a record is meant. */
  field?: string;
}
export function message({ id, args = [], field }: Refusal, language: 'en' | 'es') {
  const { format } = new Intl.DateTimeFormat(language, { dateStyle: 'long' });
  return messageIn(
    { id, args: args.map((arg) => (arg instanceof CalendarDate ? format(arg.getDate()) : arg)) },
    language,
    field ? { entityKey: field } : undefined,
  );
}
