import { range } from 'es-toolkit';
import { attachmentsOf, fileNames } from './attachments';
import type { Communication } from './book';
import { type Reader, samplesFor } from './updates';

interface Message {
  title: string;
  previewText?: string;
  description: string;
  files?: readonly string[];
  link?: { to: string; type?: 'INTERNAL' | 'EXTERNAL' };
}

/** What a message may hold; the last comes from a careless sender. */
const forAdministrators: readonly Message[] = [
  {
    title: 'Year end: what to check now',
    previewText: 'A checklist with all due dates.',
    description:
      '<p>Your <strong>W-2s</strong> are based on the year’s payrolls. Before you run the last one:</p><ul><li>check names and addresses in People,</li><li>enter any manual checks,</li><li>tell us about bonuses.</li></ul><p>The checklist is attached.</p>',
    files: fileNames,
    link: { to: '#?app=COMPANY_DIR_ADM', type: 'INTERNAL' },
  },
  {
    title: 'Free training in January',
    previewText: '30-minute sessions for anyone who runs payroll.',
    description: '<p>Bring your questions. We offer each session <em>twice</em>, in the morning and in the afternoon.</p>',
    link: { to: 'http://trainings.example.com/january', type: 'EXTERNAL' },
  },
  {
    title: 'How did we do?',
    description:
      '<p onclick="alert(1)">Answer three short questions.</p><script>alert(2)</script><img src="x" onerror="alert(3)"><p><a href="javascript:alert(4)">Begin</a></p>',
  },
];
const forEmployees: readonly Message[] = [
  {
    title: 'Your W-2 is coming in January',
    previewText: 'Check your address before then.',
    description: '<p>We’ll mail it at the <strong>end of January</strong>. You’ll also find it here, under My documents.</p>',
    link: { to: 'MY_DOCS' },
  },
  {
    title: 'How to read your check stub',
    previewText: 'What each line means.',
    description: '<p>The attached file explains each line, from gross pay to net pay.</p>',
    files: ['due-dates.csv'],
  },
];

const regular: readonly [title: string, previewText: string, description: string][] = [
  [
    'Payroll deadlines',
    'When we need your hours and changes.',
    '<p>Send them <strong>two banking days</strong> before the check date.</p>',
  ],
  [
    'Bank holidays ahead',
    'Payrolls around them are due a day earlier.',
    '<p>Banks don’t move money on holidays. We’ll remind you ahead of time.</p>',
  ],
  [
    'What is new in the portal',
    'Small improvements that save you time.',
    '<p>Lists remember how you sorted them, and reports open faster.</p>',
  ],
  ['Keep your account safe', 'We never ask for your password.', '<p>If someone asks for it over the phone, they aren’t from our team.</p>'],
  ['Changes in labor law', 'What’s new in your states.', '<p>See the new rules on minimum wage and sick leave where your people work.</p>'],
];

/** How many each has, by role and company. */
const counts: Readonly<Record<string, number>> = { 'ADMIN A10071': 120, 'ADMIN A10088': 3, 'ADMIN A10120': 500, 'PERSONAL A10071': 6 };
const unread = 3;
const [minute, day] = [60_000, 86_400_000];
const dayNames = new Intl.DateTimeFormat('en-US', { month: 'long', day: 'numeric', year: 'numeric', timeZone: 'UTC' });

/** Those of two years, and one that arrives while the others are read. */
export function firstMessages(reader: Reader): Communication[] {
  const { company, mode, to, now } = reader;
  const count = samplesFor(counts, reader) ?? 0;
  const special = mode === 'ADMIN' ? forAdministrators : forEmployees;
  const messageOn = (date: Date, at: number): Message => {
    const [title, previewText, description] = regular[at % regular.length]!;
    return special[at] ?? { title: `${title}, ${dayNames.format(date)}`, previewText, description };
  };
  const message = (name: string, date: Date, { files, link, ...texts }: Message): Communication => {
    const id = `${company.caid}-${to}-${mode}-message-${name}`;
    return {
      id,
      commType: 'MESSAGE',
      mode,
      to,
      commContent: {
        ...texts,
        firstVisibleDate: date.toISOString(),
        ...(files && { attachments: attachmentsOf(id, company.caid, files) }),
        ...(link && { callToActionLink: link.to, callToActionLinkType: link.type }),
      },
      interactionState: {},
    };
  };
  const told = range(count).map((at) => {
    const date = new Date(now.getTime() - 5 * minute - (at * 730 * day) / count);
    const one = message(`${at}`, date, messageOn(date, at));
    return at < unread ? one : { ...one, interactionState: { readDate: now.toISOString() } };
  });
  const news: Message = {
    title: 'We’re here for you over the holidays',
    previewText: 'Every day from 8 to 5.',
    description: '<p>Call us, or open a support ticket.</p>',
  };
  return count === 0 ? [] : [...told, { ...message('news', new Date(now.getTime() + minute), news), isToCome: true }];
}
