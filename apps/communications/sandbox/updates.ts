import type { Company, User } from '@vandrel/sandbox/world';
import type { InboxMode, KeptCommunication } from './book';

export interface InboxReader {
  company: Company;
  user: User;
  mode: InboxMode;
  recipientId: string;
  now: Date;
}

const hour = 3_600_000;

type News = readonly [title: string, description: string];

/** Sample updates by role and company, or by role and user. */
const samples: Record<string, readonly [hoursAgo: number, en: News, es: News][]> = {
  'ADMIN A10071': [
    [
      3,
      [
        'New state tax rates for January',
        'Payrolls with a check date of January 1 or later use them automatically.',
      ],
      [
        'Nuevas tasas de impuestos estatales para enero',
        'Las nóminas con fecha de pago a partir del 1 de enero ya las usan.',
      ],
    ],
    [
      26,
      [
        'Your bank has confirmed the direct deposit account',
        'We’ll use it starting with the next payroll.',
      ],
      [
        'Su banco confirmó la cuenta para el depósito directo',
        'La usaremos a partir de la próxima nómina.',
      ],
    ],
  ],
  'ADMIN A10088': [
    [
      49,
      [
        'Year-end forms are due on January 31',
        'Check your employees’ addresses before we print them.',
      ],
      [
        'Los formularios de fin de año vencen el 31 de enero',
        'Revise las direcciones de sus empleados antes de que los imprimamos.',
      ],
    ],
  ],
  'PERSONAL A10071': [
    [
      5,
      ['Your January schedule is ready', 'You’ll find it under Time.'],
      ['Su horario de enero está listo', 'Lo encontrará en Tiempo.'],
    ],
    [
      72,
      [
        'The bakery is open on January 1',
        'Check your schedule to see if you’re working. Happy New Year!',
      ],
      [
        'La panadería abre el 1 de enero',
        'Vea en su horario si trabaja ese día. ¡Feliz año nuevo!',
      ],
    ],
  ],
  'PERSONAL starter': [
    [
      5,
      ['Welcome to the bakery', 'Starting on your first day, clock in under Time.'],
      [
        'Le damos la bienvenida a la panadería',
        'Desde su primer día, registre su entrada en Tiempo.',
      ],
    ],
  ],
};

/**
 * Returns the samples of a user, or else those of their company. Employees get none of the
 * administrators' samples.
 */
export function samplesFor<T>(
  all: Readonly<Record<string, T>>,
  { company, user, mode }: InboxReader,
): T | undefined {
  if (mode === 'ADMIN' && user.kind === 'employee') return undefined;
  return all[`${mode} ${user.username}`] ?? all[`${mode} ${company.caid}`];
}

export const firstUpdates = (reader: InboxReader): KeptCommunication[] =>
  (samplesFor(samples, reader) ?? []).map(
    ([hoursAgo, [title, description], [esTitle, esDescription]], index) => ({
      id: `${reader.company.caid}-${reader.recipientId}-${reader.mode}-update-${index}`,
      commType: 'UPDATE',
      mode: reader.mode,
      recipientId: reader.recipientId,
      commContent: {
        title,
        description,
        firstVisibleDate: new Date(reader.now.getTime() - hoursAgo * hour).toISOString(),
      },
      spanishTexts: { title: esTitle, description: esDescription },
      interactionState: index === 0 ? {} : { readDate: reader.now.toISOString() },
    }),
  );
