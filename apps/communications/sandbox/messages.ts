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
    title: 'Year end: what to see to now',
    previewText: 'A checklist, all due dates, and where to look first.',
    description:
      '<p>The year’s last payroll decides what the <strong>W-2s</strong> say. Before you run it:</p><ul><li>check names and addresses,</li><li>enter what was paid by hand,</li><li>tell us of bonuses.</li></ul><p>The checklist is attached.</p>',
    files: fileNames,
    link: { to: '#?app=COMPANY_DIR_ADM', type: 'INTERNAL' },
  },
  {
    title: 'Free trainings in January',
    previewText: 'Half an hour each, for whoever runs payroll.',
    description: '<p>Bring your questions. Each training is given <em>twice</em>, in the morning and in the afternoon.</p>',
    link: { to: 'http://trainings.example.com/january', type: 'EXTERNAL' },
  },
  {
    title: 'How did we do?',
    description:
      '<p onclick="alert(1)">Tell us in three questions.</p><script>alert(2)</script><img src="x" onerror="alert(3)"><p><a href="javascript:alert(4)">Begin</a></p>',
  },
];
const forEmployees: readonly Message[] = [
  {
    title: 'Your W-2 comes in January',
    previewText: 'Check your address until then.',
    description: '<p>We print it at the <strong>end of January</strong>. You also find it here, under My documents.</p>',
    link: { to: 'MY_DOCS' },
  },
  {
    title: 'How to read your check stub',
    previewText: 'Each line, in a few words.',
    description: '<p>From your pay to what arrives at your bank: the lines are told one by one in the file.</p>',
    files: ['due-dates.csv'],
  },
];

const regular: readonly [title: string, previewText: string, description: string][] = [
  [
    'Payroll deadlines',
    'When we need your hours and changes.',
    '<p>Send them <strong>two banking days</strong> before the check date.</p>',
  ],
  ['Bank holidays ahead', 'Payrolls near them are due a day sooner.', '<p>Banks don’t move money on holidays. We remind you in time.</p>'],
  ['What is new in the portal', 'Small things that save you time.', '<p>Lists remember how you sort them, and reports open quicker.</p>'],
  ['Keep your account safe', 'We never ask for your password.', '<p>Whoever asks for it on the phone isn’t one of us.</p>'],
  ['Changes in labor law', 'What your states have decided.', '<p>Minimum wages and sick leave: see what holds where your people work.</p>'],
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
    title: 'We are there for you over the holidays',
    previewText: 'Every day from 8 to 5.',
    description: '<p>Call us, or write to us here.</p>',
  };
  return count === 0 ? [] : [...told, { ...message('news', new Date(now.getTime() + minute), news), isToCome: true }];
}
