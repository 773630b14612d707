import { rightCodes } from '@vandrel/framework/rights';
import { customFieldsRight } from '@vandrel/pdf/fields';
import { guardedFieldRights } from '@vandrel/people/codes';
import { awkwardNames } from '@vandrel/sandbox/units';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import { noReminder } from '../src/data/codes';
import { signedLetter } from './first-signatures';
import { everyoneGroupId } from './groups';
import type { KeptDocument } from './kept-document';

type Sample = Pick<KeptDocument, 'baseName' | 'category'> &
  Partial<KeptDocument> & { department?: string; location?: string };

const lengthOfDay = 86_400_000;
const midnight = (date: Date) => `${date.toISOString().slice(0, 10)}T00:00:00.000Z`;
const beginningOfTime = '1970-01-01T00:00:00.000Z';
const endOfTime = '9999-12-31T00:00:00.000Z';

/** The number of documents of some companies, by `caid`. */
const documentCounts: Readonly<Record<string, number>> = {
  A10071: 63,
  A10120: 5000,
  A10140: 30,
  A10160: 0,
};
const defaultCount = 8;

/** True if the document has no file: it is a link, or a request that isn't answered yet. */
const isWithoutFile = ({
  webLink,
  externalReferences,
  reqPending,
  companyDocumentRequest,
}: Sample) => webLink || externalReferences || reqPending || companyDocumentRequest;

export function firstDocuments(company: Company, world: World): Omit<KeptDocument, 'id'>[] {
  // A new client starts without documents. Those that it signs during its setup are added then.
  if (company.isNew) return [];
  const inDays = (days: number) => new Date(world.now().getTime() + days * lengthOfDay);
  const guidOf = (kind: string) =>
    world.users.find(
      (user) => user.kind === kind && (kind === 'staff' || user.caids.includes(company.caid)),
    )?.guid;
  const count = documentCounts[company.caid] ?? defaultCount;
  const ownSamples = companySamples[company.caid]?.(company.people) ?? [];
  const samples = [...commonSamples(inDays, guidOf('staff')), ...ownSamples].slice(0, count);

  const { organizations, locations } = world.book('company', company).places;
  const groupsFor = ({ department, location }: Sample) => [
    ...organizations.filter(({ name }) => name === department),
    ...locations.filter(({ locationName }) => locationName === location),
  ];

  const completed = ({ department, location, ...sample }: Sample): Omit<KeptDocument, 'id'> => ({
    type: 'COMPANY',
    createdOn: inDays(-30).toISOString(),
    createdBySSOGuid: guidOf('admin'),
    sharedGroups: groupsFor({ department, location, ...sample }).map(
      ({ primaryId }) => primaryId.entityKey,
    ),
    sharedWorkers: [],
    ...(!isWithoutFile(sample) && { file: 'letter', fileExtension: 'pdf' }),
    ...sample,
  });
  // Former employees have documents, too.
  const employed = company.everybody.filter(({ status }) => status !== 'to begin');
  const ofPeople =
    count > 0 ? employed.flatMap((person, index) => documentsOfPerson(person, index, inDays)) : [];
  const places = locations.map(({ locationName }) => locationName);
  const monthly = monthlyDocuments(places, world.now(), count - samples.length);
  return [...samples, ...monthly, ...ofPeople].map(completed);
}

const toAll = { sharedGroups: [everyoneGroupId] };

/** Returns sample documents that each show one special case for a reader. */
function commonSamples(inDays: (days: number) => Date, staffGuid?: string): Sample[] {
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
    {
      baseName: 'Health plan',
      category: 'BENEFITS',
      webLink: 'https://benefits.example.com/plans',
      ...toAll,
    },
    {
      baseName: 'Letter to new colleagues',
      category: 'ONBOARDING',
      file: 'word',
      fileExtension: 'docx',
      onboarding: true,
      ...toAll,
    },
    {
      baseName: 'Notice of workers’ compensation',
      category: 'SAFETY',
      isDeletable: false,
      createdBySSOGuid: staffGuid,
      ...toAll,
    },
    {
      baseName: 'Confidentiality agreement',
      category: 'FORMS',
      eSign: true,
      onboarding: true,
      ackRequestDate: since(3),
      ackDaysUntilDue: 30,
      ...toAll,
    },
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
    {
      baseName: 'Alarm, and how to end it',
      category: 'SAFETY',
      file: 'text',
      fileExtension: 'txt',
      department: 'Shop',
    },
    { baseName: 'Shop front', category: 'GENERAL', file: 'picture', fileExtension: 'png' },
    {
      baseName: 'Food safety card',
      category: 'TRAINING',
      companyDocumentRequest: true,
      reqTitle: 'Food safety card',
      reqMessage: 'Both sides, please.',
      location: 'Harbor Market',
      myDocumentsHide: true,
      startDate: beginningOfTime,
      endDate: endOfTime,
    },
    {
      baseName: 'Flour prices',
      category: 'GENERAL',
      webLink: 'prices.example.com/flour',
      hideRedirectDialog: true,
    },
    { baseName: 'Shared drive', category: 'GENERAL', webLink: 'ftp://files.example.com/bakery' },
    {
      baseName: 'Work clothes',
      category: 'FORMS',
      file: 'clothes',
      isFillable: true,
      eSign: true,
      classification: 'FILLABLEDOC',
      workerEditableCustomFieldIndicator: true,
      securityGuids: [customFieldsRight],
      documentSigners: [{ signerOrder: 1, signerTypeId: 'WORKER_SIGNER' }],
      ackRequestDate: since(2),
      department: 'Bakery',
    },
  ];
}

/** The samples of single companies, by `caid`. */
const companySamples: Readonly<Record<string, (people: readonly Person[]) => Sample[]>> = {
  A10071: () => [
    {
      baseName: 'Your food handler card',
      category: 'ONBOARDING',
      companyDocumentRequest: true,
      reqTitle: 'Your food handler card',
      onboarding: true,
      myDocumentsHide: true,
      sharedWorkers: [newEmployeeWeid],
    },
  ],
  A10140: () =>
    [...awkwardNames, 'Offer, signed $&'].map((baseName) => ({ baseName, category: 'GENERAL' })),
  A10120: (people) => [
    {
      baseName: 'Devices for work',
      category: 'FORMS',
      file: 'equipment',
      isFillable: true,
      eSign: true,
      classification: 'FILLABLEDOC',
      documentSigners: [
        { signerOrder: 1, signerTypeId: 'WORKER_SIGNER' },
        { signerOrder: 2, signerTypeId: 'MANAGER_SIGNER' },
      ],
      ackDaysUntilDue: 14,
      sharedWorkers: people.slice(10, 46).map(({ weid }) => weid),
    },
  ],
};
const newEmployeeWeid = 'W1031';

const monthlySamples: readonly (Sample & { isForPlace?: boolean })[] = [
  { baseName: 'Hygiene inspection', category: 'SAFETY' },
  { baseName: 'Price list', category: 'GENERAL', file: 'text', fileExtension: 'csv' },
  { baseName: 'Team news', category: 'GENERAL', isForPlace: true },
  {
    baseName: 'Minutes of the safety meeting',
    category: 'SAFETY',
    file: 'word',
    fileExtension: 'docx',
  },
  { baseName: 'Payroll calendar', category: 'PAY_AND_TAXES', isForPlace: true },
  { baseName: 'Oven maintenance', category: 'C-1', file: 'scan' },
  { baseName: 'Training plan', category: 'TRAINING' },
  { baseName: 'Insurance statement', category: 'BENEFITS' },
];

/** Returns the monthly documents of all places, from the current month backwards. */
function monthlyDocuments(places: readonly string[], now: Date, count: number): Sample[] {
  const months = new Intl.DateTimeFormat('en', { month: 'long', year: 'numeric', timeZone: 'UTC' });
  const firstOfMonth = (monthsAgo: number) =>
    new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - monthsAgo));
  return range(Math.max(0, count)).map((index) => {
    const { isForPlace, ...sample } = monthlySamples[index % monthlySamples.length]!;
    const placeNumber = Math.floor(index / monthlySamples.length);
    const place = places[placeNumber % places.length]!;
    const monthsAgo = Math.floor(placeNumber / places.length);
    const firstDay = firstOfMonth(monthsAgo);
    const nextMonth = firstOfMonth(monthsAgo - 1);
    const lastDay = new Date(nextMonth.getTime() - lengthOfDay);
    return {
      ...sample,
      ...(isForPlace && { location: place }),
      baseName: `${sample.baseName}, ${place}, ${months.format(firstDay)}`,
      createdOn: new Date(firstDay.getTime() - 20 * lengthOfDay).toISOString(),
      startDate: midnight(firstDay),
      endDate: sample.baseName === 'Price list' ? midnight(lastDay) : null,
    };
  });
}

/**
 * Returns the documents of one person. Some people have documents in every state, and the
 * bookkeeper has very many.
 */
function documentsOfPerson(
  person: Person,
  index: number,
  inDays: (days: number) => Date,
): Sample[] {
  const { weid: weId, job } = person;
  const own = { type: 'WORKER', weId, workerVisible: true } as const;
  /** Further documents, by the person's position in the company. */
  const more: Partial<Record<number, Sample[]>> = {
    0: [
      {
        baseName: 'Apron, knives and keys',
        category: 'GENERAL',
        acknowledge: true,
        ackMessage: 'I have got all that is listed.',
      },
      {
        baseName: 'A picture for your badge',
        category: 'GENERAL',
        isRequest: true,
        reqPending: true,
        reqTitle: 'A picture for your badge',
        reqDueDate: midnight(inDays(6)),
      },
      {
        baseName: 'Form I-9',
        category: 'ONBOARDING',
        classification: 'I9',
        externalReferences: [
          {
            referenceType: 'view',
            referenceValue: `https://verification.example.com/forms/${weId}`,
          },
        ],
      },
      { baseName: 'Notes for the next review', category: 'GENERAL', workerVisible: false },
      lastWageStatement(inDays(-31).getUTCFullYear()),
    ],
    7: [
      {
        baseName: 'Form W-4',
        category: 'PAY_AND_TAXES',
        securityGuids: [guardedFieldRights.taxId],
      },
      {
        baseName: 'Forklift license',
        category: 'TRAINING',
        file: 'scan',
        expirationDate: midnight(inDays(2)),
        expirationReminderDays: 14,
      },
      {
        baseName: 'Keys to the shop',
        category: 'GENERAL',
        ...signedLetter('Keys to the shop', person, inDays(-40)),
      },
      {
        baseName: 'Work permit',
        category: 'ONBOARDING',
        file: 'scan',
        isRequest: true,
        reqPending: false,
        reqTitle: 'Your work permit',
      },
    ],
  };
  const documents: Sample[] = [
    { baseName: 'Offer letter', category: 'ONBOARDING', securityGuids: [rightCodes.pay] },
    {
      baseName: 'Food safety certificate',
      category: 'TRAINING',
      file: 'scan',
      expirationDate: midnight(inDays([5, 300, -40][index % 3]!)),
      expirationReminderDays: index === 0 ? noReminder : 30,
    },
    ...(more[index] ?? []),
    ...(job === 'Bookkeeper' ? range(300).map((week) => timesheet(inDays(-7 * week))) : []),
  ];
  return documents.map((document) => ({ ...own, ...document }));
}

/** The wage statement of a year is issued by the end of the next January. */
const lastWageStatement = (issueYear: number): Sample => ({
  baseName: `W-2 for ${issueYear - 1}`,
  category: 'PAY_AND_TAXES',
  securityGuids: [rightCodes.pay, guardedFieldRights.taxId],
  createdOn: `${issueYear}-01-28T15:00:00.000Z`,
});

const timesheet = (day: Date): Sample => ({
  baseName: `Timesheet, ${day.toISOString().slice(0, 10)}`,
  category: 'PAY_AND_TAXES',
  createdOn: day.toISOString(),
});
