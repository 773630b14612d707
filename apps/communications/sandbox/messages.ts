import { range } from 'es-toolkit';
import { attachmentsOf, fileNames } from './attachments';
import type { KeptCommunication } from './book';
import { type InboxReader, samplesFor } from './updates';

interface Texts {
  title: string;
  previewText?: string;
  description: string;
}
interface Message extends Texts {
  es: Texts;
  files?: readonly string[];
  link?: { to: string; type?: 'INTERNAL' | 'EXTERNAL' };
}

/**
 * Messages that show each feature. The last one contains unsafe markup, which the portal has to
 * remove.
 */
const forAdministrators: readonly Message[] = [
  {
    title: 'Year end: what to check now',
    previewText: 'A checklist with all due dates.',
    description:
      '<p>Your <strong>W-2s</strong> are based on the year’s payrolls. Before you run the last one:</p><ul><li>check names and addresses in People,</li><li>enter any manual checks,</li><li>tell us about bonuses.</li></ul><p>The checklist is attached.</p>',
    es: {
      title: 'Fin de año: qué revisar ahora',
      previewText: 'Una lista con todas las fechas límite.',
      description:
        '<p>Los <strong>W-2</strong> salen de las nóminas del año. Antes de procesar la última:</p><ul><li>revise los nombres y las direcciones en Personal,</li><li>ingrese los cheques manuales,</li><li>avísenos de los bonos.</li></ul><p>La lista está adjunta.</p>',
    },
    files: fileNames,
    link: { to: '#?app=COMPANY_DIR_ADM', type: 'INTERNAL' },
  },
  {
    title: 'Free training in January',
    previewText: '30-minute sessions for anyone who runs payroll.',
    description:
      '<p>Bring your questions. We offer each session <em>twice</em>, in the morning and in the afternoon.</p>',
    es: {
      title: 'Capacitación gratuita en enero',
      previewText: 'Sesiones de 30 minutos para quien procesa la nómina.',
      description:
        '<p>Traiga sus preguntas. Cada sesión se ofrece <em>dos veces</em>: por la mañana y por la tarde.</p>',
    },
    link: { to: 'http://trainings.example.com/january', type: 'EXTERNAL' },
  },
  {
    title: 'How did we do?',
    description:
      '<p onclick="alert(1)">Answer three short questions.</p><script>alert(2)</script><img src="x" onerror="alert(3)"><p><a href="javascript:alert(4)">Begin</a></p>',
    es: {
      title: '¿Qué le pareció?',
      description:
        '<p onclick="alert(1)">Responda tres preguntas cortas.</p><p><a href="javascript:alert(4)">Comenzar</a></p>',
    },
  },
];
const forEmployees: readonly Message[] = [
  {
    title: 'Your W-2 is coming in January',
    previewText: 'Check your address before then.',
    description:
      '<p>We’ll mail it at the <strong>end of January</strong>. You’ll also find it here, under My documents.</p>',
    es: {
      title: 'Su W-2 llegará en enero',
      previewText: 'Revise antes su dirección.',
      description:
        '<p>Lo enviaremos por correo a <strong>finales de enero</strong>. También estará aquí, en Mis documentos.</p>',
    },
    link: { to: 'MY_DOCS' },
  },
  {
    title: 'How to read your check stub',
    previewText: 'What each line means.',
    description: '<p>The attached file explains each line, from gross pay to net pay.</p>',
    es: {
      title: 'Cómo leer su talón de pago',
      previewText: 'Qué significa cada línea.',
      description: '<p>El archivo adjunto explica cada línea, del pago bruto al pago neto.</p>',
    },
    files: ['due-dates.csv'],
  },
];

type Row = readonly [title: string, previewText: string, description: string];
const regular: readonly (readonly [en: Row, es: Row])[] = [
  [
    [
      'Payroll deadlines',
      'When we need your hours and changes.',
      '<p>Send them <strong>two banking days</strong> before the check date.</p>',
    ],
    [
      'Fechas límite de la nómina',
      'Cuándo necesitamos sus horas y cambios.',
      '<p>Envíelos <strong>dos días hábiles</strong> antes de la fecha de pago.</p>',
    ],
  ],
  [
    [
      'Bank holidays ahead',
      'Payrolls around them are due a day earlier.',
      '<p>Banks don’t move money on holidays. We’ll remind you ahead of time.</p>',
    ],
    [
      'Próximos días festivos bancarios',
      'Las nóminas de esos días vencen un día antes.',
      '<p>Los bancos no mueven dinero en días festivos. Se lo recordaremos con tiempo.</p>',
    ],
  ],
  [
    [
      'What is new in the portal',
      'Small improvements that save you time.',
      '<p>Lists remember how you sorted them, and reports open faster.</p>',
    ],
    [
      'Novedades del portal',
      'Pequeñas mejoras que le ahorran tiempo.',
      '<p>Las listas recuerdan cómo las ordenó, y los informes se abren más rápido.</p>',
    ],
  ],
  [
    [
      'Keep your account safe',
      'We never ask for your password.',
      '<p>If someone asks for it over the phone, they aren’t from our team.</p>',
    ],
    [
      'Proteja su cuenta',
      'Nunca le pedimos su contraseña.',
      '<p>Si alguien se la pide por teléfono, no es de nuestro equipo.</p>',
    ],
  ],
  [
    [
      'Changes in labor law',
      'What’s new in your states.',
      '<p>See the new rules on minimum wage and sick leave where your people work.</p>',
    ],
    [
      'Cambios en las leyes laborales',
      'Qué hay de nuevo en sus estados.',
      '<p>Vea las nuevas reglas sobre el salario mínimo y las ausencias por enfermedad donde trabaja su personal.</p>',
    ],
  ],
];

/** The number of messages by role and company. */
const messageCounts: Readonly<Record<string, number>> = {
  'ADMIN A10071': 120,
  'ADMIN A10088': 3,
  'ADMIN A10120': 500,
  'PERSONAL A10071': 6,
};
const unreadCount = 3;
const minute = 60_000;
const day = 86_400_000;
const dayIn = (language: string, date: Date) =>
  new Intl.DateTimeFormat(language, { dateStyle: 'long', timeZone: 'UTC' }).format(date);

/** Returns messages of the last two years, and one that arrives while the user reads the others. */
export function firstMessages(reader: InboxReader): KeptCommunication[] {
  const { company, mode, recipientId, now } = reader;
  const count = samplesFor(messageCounts, reader) ?? 0;
  if (count === 0) return [];
  const specialMessages = mode === 'ADMIN' ? forAdministrators : forEmployees;
  const messageOn = (date: Date, index: number): Message => {
    const [en, es] = regular[index % regular.length]!;
    const textsIn = (language: string, [title, previewText, description]: Row): Texts => ({
      title: `${title}, ${dayIn(language, date)}`,
      previewText,
      description,
    });
    return specialMessages[index] ?? { ...textsIn('en-US', en), es: textsIn('es-US', es) };
  };
  const message = (
    name: string,
    date: Date,
    { files, link, es: spanishTexts, ...texts }: Message,
  ): KeptCommunication => {
    const id = `${company.caid}-${recipientId}-${mode}-message-${name}`;
    return {
      id,
      commType: 'MESSAGE',
      mode,
      recipientId,
      commContent: {
        ...texts,
        firstVisibleDate: date.toISOString(),
        ...(files && { attachments: attachmentsOf(id, company.caid, files) }),
        ...(link && { callToActionLink: link.to, callToActionLinkType: link.type }),
      },
      spanishTexts,
      interactionState: {},
    };
  };
  const messages = range(count).map((index) => {
    const date = new Date(now.getTime() - 5 * minute - (index * 730 * day) / count);
    const one = message(`${index}`, date, messageOn(date, index));
    return index < unreadCount
      ? one
      : { ...one, interactionState: { readDate: now.toISOString() } };
  });
  const news: Message = {
    title: 'We’re here for you over the holidays',
    previewText: 'Every day from 8 to 5.',
    description: '<p>Call us, or open a support ticket.</p>',
    es: {
      title: 'Estamos a su disposición durante las fiestas',
      previewText: 'Todos los días de 8 a 5.',
      description: '<p>Llámenos o abra una solicitud de soporte.</p>',
    },
  };
  const arrivalDate = new Date(now.getTime() + minute);
  return [...messages, { ...message('news', arrivalDate, news), arrivesLater: true }];
}
