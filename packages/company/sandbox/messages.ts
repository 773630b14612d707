import { CalendarDate } from '@vandrel/framework/calendar-date';
import { messagesIn } from '@vandrel/sandbox/refusals';

const en = {
  GONE201: 'The company has no “{0}”. Choose something else.',
  GONE202: 'Somebody else has removed this meanwhile.',
  DAY203: '“{0}” is no day. Write it like 3/31/2026.',
  DAY204: 'It would end before it begins.',
  SHIFT205: 'The shift “{0}” only begins on {1}.',
  JOB206: 'Write down what the job is called.',
  JOB207: 'There is a job “{0}” at that time already.',
  FILE208: 'There are no jobs in the file.',
  FILE209: 'No column says what the jobs are called. Name one “{0}”.',
  FILE210: 'The file is larger than 5 MB.',
  STATUS120: 'There is a labor assignment like this already: {0}.',
  LABOR211: 'Write down what the assignment is called.',
  LABOR212: 'Choose a location, an organization or a position.',
  LABOR213: '“{0}” only begins on {1}.',
  LABOR214: 'Nobody can be paid a rate of {0}.',
  DELIVERY215: '{0} doesn’t deliver to PO boxes. Choose USPS.',
  DELIVERY216: 'Packages can’t go out this way.',
  DELIVERY217: 'No payroll is paid on {0}.',
  DELIVERY218: 'The package for {0} has gone out already.',
  DELIVERY219: 'Somebody else has changed the delivery for {0} meanwhile.',
  ADDRESS220: 'Write down the whole address: street or PO box, city, state and postal code.',
  ADDRESS221: '{0} isn’t a postal code in {1}.',
  ADDRESS222: 'The street lacks its number.',
  PROFILE223: 'Write down what the company is called.',
  PROFILE224: 'The company has told its industry already. See what is there, and change it.',
  BANK225: 'No bank has the routing number {0}. Check it once more.',
  BANK226: 'Check the account: its number has 4 to 17 digits, and the next check a number, too.',
  CONTACT227: 'The company has a main contact already: {0}.',
  CONTACT228: 'Check the contact: first and last name, an email address and a phone number with ten digits.',
};
type Id = keyof typeof en;
const es: Record<Id, string> = {
  GONE201: 'La empresa no tiene «{0}». Elija otra cosa.',
  GONE202: 'Mientras tanto, otra persona lo eliminó.',
  DAY203: '«{0}» no es una fecha. Escríbala así: 3/31/2026.',
  DAY204: 'Terminaría antes de empezar.',
  SHIFT205: 'El turno «{0}» no empieza hasta el {1}.',
  JOB206: 'Escriba cómo se llama el trabajo.',
  JOB207: 'Ya hay un trabajo «{0}» en esas fechas.',
  FILE208: 'No hay trabajos en el archivo.',
  FILE209: 'Ninguna columna dice cómo se llaman los trabajos. Llame a una «{0}».',
  FILE210: 'El archivo pesa más de 5 MB.',
  STATUS120: 'Ya hay una asignación laboral como esta: {0}.',
  LABOR211: 'Escriba cómo se llama la asignación.',
  LABOR212: 'Elija un lugar, una organización o un puesto.',
  LABOR213: '«{0}» no empieza hasta el {1}.',
  LABOR214: 'No se puede pagar a nadie una tarifa de {0}.',
  DELIVERY215: '{0} no entrega en apartados postales. Elija USPS.',
  DELIVERY216: 'Los paquetes no se pueden enviar así.',
  DELIVERY217: 'Ninguna nómina se paga el {0}.',
  DELIVERY218: 'El paquete del {0} ya se envió.',
  DELIVERY219: 'Mientras tanto, otra persona cambió la entrega del {0}.',
  ADDRESS220: 'Escriba la dirección completa: calle o apartado postal, ciudad, estado y código postal.',
  ADDRESS221: '{0} no es un código postal de {1}.',
  ADDRESS222: 'Falta el número de la calle.',
  PROFILE223: 'Escriba cómo se llama la empresa.',
  PROFILE224: 'La empresa ya indicó su industria. Vea cuál es y cámbiela.',
  BANK225: 'Ningún banco tiene el número de ruta {0}. Revíselo otra vez.',
  BANK226: 'Revise la cuenta: su número tiene de 4 a 17 dígitos, y el próximo cheque también lleva número.',
  CONTACT227: 'La empresa ya tiene un contacto principal: {0}.',
  CONTACT228: 'Revise el contacto: nombre, apellido, correo electrónico y un teléfono de diez dígitos.',
};

const messageIn = messagesIn(en, es);

export interface Refusal {
  id: Id;
  args?: readonly (string | CalendarDate)[];
}
export function message({ id, args = [] }: Refusal, language: 'en' | 'es') {
  const { format } = new Intl.DateTimeFormat(language, { dateStyle: 'long' });
  return messageIn({ id, args: args.map((arg) => (arg instanceof CalendarDate ? format(arg.getDate()) : arg)) }, language);
}
