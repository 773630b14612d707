import type { Company, Person, World } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import { everyone } from '../src/data/codes';
import type { Kept } from './book';

type Sample = Pick<Kept, 'baseName' | 'category'> & Partial<Kept> & { department?: string };

const lengthOfDay = 86_400_000;
const midnight = (date: Date) => `${date.toISOString().slice(0, 10)}T00:00:00.000Z`;
const [beginningOfTime, endOfTime] = ['1970-01-01T00:00:00.000Z', '9999-12-31T00:00:00.000Z'];

const counts: Readonly<Record<string, number>> = { A10071: 63, A10120: 5000, A10160: 0 };
const usualCount = 8;

/** It stands elsewhere, or somebody is asked for it. */
const isWithoutFile = ({ webLink, externalReferences, isRequest, companyDocumentRequest }: Sample) =>
  webLink || externalReferences || isRequest || companyDocumentRequest;

export function firstDocuments(company: Company, world: World): Omit<Kept, 'id'>[] {
  const inDays = (days: number) => new Date(world.now().getTime() + days * lengthOfDay);
  const guidOf = (kind: string) =>
    world.users.find((user) => user.kind === kind && (kind === 'staff' || user.caids.includes(company.caid)))?.guid;
  const count = counts[company.caid] ?? usualCount;
  const known = notable(inDays, guidOf('staff')).slice(0, count);

  const whole = ({ department, ...sample }: Sample): Omit<Kept, 'id'> => ({
    type: 'COMPANY',
    createdOn: inDays(-30).toISOString(),
    createdBySSOGuid: guidOf('admin'),
    sharedGroups: department ? company.units.filter(({ name }) => name === department).map(({ id }) => `${id}`) : [],
    sharedWorkers: [],
    ...(!isWithoutFile(sample) && { file: 'letter', fileExtension: 'pdf' }),
    ...sample,
  });
  const ofPeople = count > 0 ? company.people.flatMap((person, at) => papersOf(person, at, inDays)) : [];
  return [...known, ...everyMonth(company, world.now(), count - known.length), ...ofPeople].map(whole);
}

const toAll = { sharedGroups: [everyone] };

/** Each of them there for something that can happen to a reader. */
function notable(inDays: (days: number) => Date, firm?: string): Sample[] {
  const since = (days: number) => inDays(-days).toISOString();
  return [
    {
      baseName: 'Employee handbook',
      category: 'POLICIES',
      file: 'handbook',
      acknowledge: true,
      ackMessage: 'I have read the handbook and know whom to ask about it.',
      ackRequestDate: since(12),
      ackDaysUntilDue: 14,
      onboarding: true,
      ...toAll,
    },
    {
      baseName: 'Ovens and mixers: how to stay safe',
      category: 'SAFETY',
      acknowledge: true,
      ackMessage: 'I have been shown how ovens and mixers are switched off.',
      ackRequestDate: since(20),
      ackDaysUntilDue: 14,
      department: 'Bakery',
    },
    { baseName: 'Closing checklist', category: 'GENERAL', file: 'scan', department: 'Shop' },
    { baseName: 'Health plan', category: 'BENEFITS', webLink: 'https://benefits.example.com/plans', ...toAll },
    { baseName: 'Letter to new colleagues', category: 'ONBOARDING', file: 'word', fileExtension: 'docx', onboarding: true, ...toAll },
    {
      baseName: 'Notice of workers’ compensation',
      category: 'SAFETY',
      isDeletable: false,
      createdBySSOGuid: firm,
      ...toAll,
    },
    { baseName: 'Confidentiality agreement', category: 'FORMS', eSign: true, ackRequestDate: since(3), ackDaysUntilDue: 30, ...toAll },
    {
      baseName: 'Emergency contacts',
      category: 'FORMS',
      file: 'form',
      isFillable: true,
      classification: 'FILLABLEDOC',
      ackRequestDate: since(3),
      ...toAll,
    },
    { baseName: 'Holiday hours', category: 'GENERAL', startDate: midnight(inDays(10)), ...toAll },
    { baseName: 'Photographed recipes, 1987 to today', category: 'C-1', file: 'album' },
    { baseName: 'Delivery contract', category: 'GENERAL', file: 'damaged' },
    { baseName: 'Salary bands', category: 'C-2', file: 'protected' },
    { baseName: 'Alarm, and how to end it', category: 'SAFETY', file: 'text', fileExtension: 'txt', department: 'Shop' },
    { baseName: 'Shop front', category: 'GENERAL', file: 'picture', fileExtension: 'png' },
    {
      baseName: 'Food safety card',
      category: 'TRAINING',
      companyDocumentRequest: true,
      reqTitle: 'Food safety card',
      reqMessage: 'Both sides, please.',
      startDate: beginningOfTime,
      endDate: endOfTime,
    },
    { baseName: 'Flour prices', category: 'GENERAL', webLink: 'prices.example.com/flour', hideRedirectDialog: true },
    { baseName: 'Shared drive', category: 'GENERAL', webLink: 'ftp://files.example.com/bakery' },
    { baseName: '<img src=x onerror=alert(1)>', category: 'GENERAL' },
    { baseName: 'Offer, signed {0} $& %s', category: 'GENERAL' },
    { baseName: 'Łódź & “Sons”', category: 'GENERAL' },
    { baseName: 'Agreement-with-the-Harbormaster-about-the-Use-of-the-Old-Warehouse-and-Its-Outbuildings', category: 'GENERAL' },
  ];
}

const monthly: readonly (Sample & { isForPlace?: boolean })[] = [
  { baseName: 'Hygiene inspection', category: 'SAFETY' },
  { baseName: 'Price list', category: 'GENERAL', file: 'text', fileExtension: 'csv' },
  { baseName: 'Team news', category: 'GENERAL', isForPlace: true },
  { baseName: 'Minutes of the safety meeting', category: 'SAFETY', file: 'word', fileExtension: 'docx' },
  { baseName: 'Payroll calendar', category: 'PAY_AND_TAXES', isForPlace: true },
  { baseName: 'Oven maintenance', category: 'C-1', file: 'scan' },
  { baseName: 'Training plan', category: 'TRAINING' },
  { baseName: 'Insurance statement', category: 'BENEFITS' },
];

/** What each place has for each month, from the present one back. */
function everyMonth({ units }: Company, now: Date, count: number): Sample[] {
  const places = units.filter(({ level }) => level === 2);
  const named = new Intl.DateTimeFormat('en', { month: 'long', year: 'numeric', timeZone: 'UTC' });
  return range(Math.max(0, count)).map((at) => {
    const { isForPlace, ...sample } = monthly[at % monthly.length]!;
    const place = places[Math.floor(at / monthly.length) % places.length]!;
    const back = Math.floor(at / monthly.length / places.length);
    const [first, next] = [0, 1].map((more) => new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - back + more)));
    return {
      ...sample,
      ...(isForPlace && { sharedGroups: [`${place.id}`] }),
      baseName: `${sample.baseName}, ${place.name}, ${named.format(first)}`,
      createdOn: new Date(first!.getTime() - 20 * lengthOfDay).toISOString(),
      startDate: midnight(first!),
      endDate: sample.baseName === 'Price list' ? midnight(new Date(next!.getTime() - lengthOfDay)) : null,
    };
  });
}

/** Those of the first one are in every state. */
function papersOf({ weid: weId }: Person, at: number, inDays: (days: number) => Date): Sample[] {
  const own = { type: 'WORKER', weId, workerVisible: true } as const;
  const usual: Sample[] = [
    { ...own, baseName: 'Offer letter', category: 'ONBOARDING' },
    {
      ...own,
      baseName: 'Food safety certificate',
      category: 'TRAINING',
      file: 'scan',
      expirationDate: midnight(inDays([5, 300, -40][at % 3]!)),
      expirationReminderDays: 30,
    },
  ];
  if (at > 0) return usual;
  return [
    ...usual,
    { ...own, baseName: 'Apron, knives and keys', category: 'GENERAL', acknowledge: true, ackMessage: 'I have got all that is listed.' },
    {
      ...own,
      baseName: 'A picture for your badge',
      category: 'GENERAL',
      isRequest: true,
      reqPending: true,
      reqTitle: 'A picture for your badge',
      reqDueDate: midnight(inDays(6)),
    },
    {
      ...own,
      baseName: 'Form I-9',
      category: 'ONBOARDING',
      classification: 'I9',
      externalReferences: [{ referenceType: 'view', referenceValue: `https://verification.example.com/forms/${weId}` }],
    },
    { ...own, baseName: 'Notes for the next review', category: 'GENERAL', workerVisible: false },
  ];
}
