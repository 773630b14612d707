import type { Company, User } from '@vandrel/sandbox/world';
import type { Communication, Mode } from './book';

/** Into whose hands something comes, in which role and when. */
export interface Reader {
  company: Company;
  user: User;
  mode: Mode;
  to: string;
  now: Date;
}

const hour = 3_600_000;

/** For the administrators of a company, and for its employees; some have their own. */
const samples: Record<string, readonly [title: string, description: string, hoursAgo: number][]> = {
  'ADMIN A10071': [
    ['New state tax rates for January', 'Payrolls with a check date of January 1 or later use them automatically.', 3],
    ['Your bank has confirmed the direct deposit account', 'We’ll use it starting with the next payroll.', 26],
  ],
  'ADMIN A10088': [['Year-end forms are due on January 31', 'Check your employees’ addresses before we print them.', 49]],
  'PERSONAL A10071': [
    ['Your January schedule is ready', 'You’ll find it under Time.', 5],
    ['The bakery is open on January 1', 'Check your schedule to see if you’re working. Happy New Year!', 72],
  ],
  'PERSONAL starter': [['Welcome to the bakery', 'Starting on your first day, clock in under Time.', 5]],
};

/** Administrators' matters are none of employees'. */
export const samplesFor = <T>(all: Readonly<Record<string, T>>, { company, user, mode }: Reader): T | undefined =>
  mode === 'ADMIN' && user.kind === 'employee' ? undefined : (all[`${mode} ${user.username}`] ?? all[`${mode} ${company.caid}`]);

export const firstUpdates = (reader: Reader): Communication[] =>
  (samplesFor(samples, reader) ?? []).map(([title, description, hoursAgo], index) => ({
    id: `${reader.company.caid}-${reader.to}-${reader.mode}-update-${index}`,
    commType: 'UPDATE',
    mode: reader.mode,
    to: reader.to,
    commContent: { title, description, firstVisibleDate: new Date(reader.now.getTime() - hoursAgo * hour).toISOString() },
    // The first is the news.
    interactionState: index === 0 ? {} : { readDate: reader.now.toISOString() },
  }));
