import type { Company } from '@vandrel/sandbox/world';
import { mapValues, range } from 'es-toolkit';
import type { Individual, Rating } from '../src/candidates/records';
import { actionTriggers, actionTypes, jobStates, workplaceTypes } from '../src/codes';
import { jobTypes, payPeriods } from '../src/job-board/codes';
import { questionTypes } from '../src/preferences/codes';
import type { Questionnaire } from '../src/preferences/records';
import type { JobDetails, PipelineTemplate, StageAction } from '../src/records';
import type { PostingBook } from './postings-book';
import { isRefused, type KeptPosting } from './postings-phases';

const day = 86_400_000;
const { active, closed } = jobStates;

type Actions = Readonly<Record<string, StageAction[]>>;
const template = (
  id: string,
  name: string,
  stages: readonly string[],
  actions: Actions = {},
): PipelineTemplate => ({
  id,
  name,
  isDefault: id === 'H1',
  // The last two stages end the process: one for hired candidates, and one for all others.
  stages: stages.map((stage, index) => ({
    id: `${index + 1}`,
    name: stage,
    isFinal: index >= stages.length - 2,
    isHired: index === stages.length - 2,
    actions: actions[stage] ?? [],
  })),
});
const onStageReached = { trigger: actionTriggers.reached, recipients: [] };
const { thank, askFeedback } = actionTypes;
export const sampleTemplates = ({ people }: Company): PipelineTemplate[] => [
  template(
    'H1',
    'Shops and bakery',
    ['New', 'Phone call', 'Trial shift', 'Hired', 'Not selected'],
    {
      'Phone call': [
        {
          ...onStageReached,
          id: '1',
          type: thank,
          text: 'Thank you for applying. We will call you in the next days.',
        },
      ],
    },
  ),
  template(
    'H2',
    'Office & management',
    ['New', 'First interview', 'Second interview', 'References', 'Hired', 'Not selected'],
    {
      'First interview': [
        {
          ...onStageReached,
          id: '1',
          type: thank,
          text: 'We would like to meet you, and will propose a time.',
        },
      ],
      'Second interview': people
        .slice(1, 2)
        .map(({ weid }) => ({ ...onStageReached, id: '1', type: askFeedback, recipients: [weid] })),
    },
  ),
  template('H3', '<b>Seasonal</b>', ['New', 'Hired', 'Not selected'], {
    'Not selected': [
      {
        ...onStageReached,
        id: '1',
        type: thank,
        text: 'We have nothing for you this season. Thank you for asking.',
      },
    ],
  }),
];
const { choice, yesNo, text } = questionTypes;
export const sampleQuestionnaires = (): Questionnaire[] => [
  {
    id: 'Q1',
    title: 'Early shifts and weekends',
    questions: [
      {
        id: '1',
        text: 'Can you start at 4 AM?',
        type: choice,
        choices: ['Yes', 'Yes, except Mondays', 'Only after 5 AM'],
        isRequired: true,
      },
      { id: '2', text: 'Can you work on weekends?', type: yesNo, isRequired: true },
      { id: '3', text: 'What have you baked so far?', type: text },
    ],
  },
  {
    id: 'Q2',
    title: 'Driving license & record',
    questions: [
      {
        id: '1',
        text: 'Do you have a driving license?',
        type: choice,
        choices: ['Yes, for vans', 'Yes', 'Not yet'],
        isRequired: true,
      },
      { id: '2', text: 'Have you had an accident in the last three years?', type: yesNo },
    ],
  },
];

interface SamplePosting {
  details: Partial<JobDetails>;
  locationIndex?: number;
  daysAgo: number;
  state?: string;
  /** How often the posting was sent to each board. A posting without boards is a draft. */
  boards?: Readonly<Record<string, number>>;
  managers?: readonly string[];
  /** The number of applicants in each stage. */
  applicants?: readonly number[];
  otherFields?: Partial<KeptPosting>;
}

const hourly = (minimumPay: string, maximumPay?: string) => ({
  minimumPay,
  maximumPay,
  payPeriod: payPeriods.hour,
});
const onSite = { type: jobTypes.fullTime, workplaceType: workplaceTypes.onSite } as const;

const bakeryPostings: readonly SamplePosting[] = [
  {
    details: {
      ...onSite,
      title: 'Baker, early mornings',
      description:
        'You’ll bake our sourdough, rye and rolls five days a week, starting at 4 AM.\n\nWe’re looking for someone who has baked by hand and likes to teach others. Free bread, and Sundays off.',
      salary: hourly('22.00', '26.50'),
    },
    locationIndex: 0,
    daysAgo: 16,
    boards: { INDEED: 1, LINKEDIN: 1 },
    managers: ['W1004', 'W1001'],
    applicants: [11, 6, 4, 0, 4],
    otherFields: {
      questionnaireId: 'Q1',
      requisitionId: 'R-2041',
      requisition: { id: 'R-2041', name: 'Second oven' },
    },
  },
  {
    details: {
      title: 'Counter help, weekends',
      type: jobTypes.partTime,
      description: 'You serve our guests in Harbor Market on Saturdays and Sundays.',
      salary: hourly('17.90'),
      workplaceType: workplaceTypes.onSite,
    },
    locationIndex: 1,
    daysAgo: 30,
    boards: { INDEED: 1, ZIPRECRUITER: 2 },
    managers: ['W1001'],
    applicants: [9, 4, 2, 1, 2],
  },
  {
    details: {
      ...onSite,
      title: 'Pastry chef',
      description: 'You make our tarts and cakes, and think of new ones.',
    },
    locationIndex: 0,
    daysAgo: 75,
    state: closed,
    boards: { INDEED: 1 },
    managers: ['W1004'],
    applicants: [0, 1, 1, 1, 6],
  },
  {
    details: {
      ...onSite,
      title: 'Driver',
      description: 'You bring bread to forty customers before they open.',
      salary: hourly('24.00'),
    },
    locationIndex: 0,
    daysAgo: 3,
    boards: { INDEED: 1, ZIPRECRUITER: 1 },
    applicants: [4, 1, 0, 0, 0],
    otherFields: { questionnaireId: 'Q2' },
  },
  {
    details: {
      title: 'Help for the holidays <December & January>',
      type: jobTypes.temporary,
      description: 'You help wherever it is needed.',
    },
    locationIndex: 1,
    daysAgo: 9,
    // The page doesn't know the second board.
    boards: { INDEED: 1, CORKBOARD: 1 },
    applicants: [2, 1, 0, 0, 0],
  },
  {
    details: {
      ...onSite,
      title: 'Shift lead',
      description: 'You open the shop, and lead six people through the morning.',
    },
    locationIndex: 1,
    daysAgo: 0,
    boards: { INDEED: 1, LINKEDIN: 1 },
    managers: ['W1001'],
  },
  {
    details: {
      title: 'Bookkeeper',
      type: jobTypes.partTime,
      description: 'You keep our books, at home or in the office.',
      workplaceType: workplaceTypes.hybrid,
    },
    locationIndex: 0,
    daysAgo: 2,
    managers: ['guid-admin-okafor'],
    otherFields: { hiringPipelineTemplateId: 'H2' },
  },
  { details: { title: 'Dishwasher' }, daysAgo: 120, state: closed },
];
/**
 * The index of a posting that is still being published during the first minute, so that users can
 * watch it.
 */
const slowPostingIndex = 5;

const jobs = [
  'Cashier',
  'Stock clerk',
  'Baker',
  'Driver',
  'Department manager',
  'Butcher',
  'Florist',
  'Pharmacy technician',
];
const shifts = ['mornings', 'evenings', 'nights', 'weekends', 'holidays'];
const longText =
  'You look after our guests, our shelves and one another, and say so when something could be done better. ';

/** Returns 2,000 postings for a large company. */
const marketPostings = (): SamplePosting[] => range(2000).map(marketPosting);

function marketPosting(index: number): SamplePosting {
  const job = jobs[index % jobs.length];
  const shift = shifts[Math.floor(index / jobs.length) % shifts.length];
  const isPublished = index % 10 < 8;
  const isClosed = [7, 9].includes(index % 10);
  return {
    details: {
      title: `${job}, ${shift}`,
      type: Object.values(jobTypes)[index % 3]!,
      // The first one has the longest description that is realistic.
      description: index === 0 ? longText.repeat(200).slice(0, 20_000) : longText,
      ...(index % 4 > 0 && { salary: hourly(`${16 + (index % 12)}.50`) }),
    },
    locationIndex: index % 60,
    daysAgo: 1 + (index % 400),
    ...(isClosed && { state: closed }),
    ...(isPublished && { boards: { INDEED: 1, ...(index % 10 === 6 && { ZIPRECRUITER: 1 }) } }),
    applicants: isPublished ? marketApplicants(index) : [],
  };
}
/** The first posting has many applicants, and all others have a few. */
function marketApplicants(index: number): number[] {
  if (index === 0) return [250, 80, 40, 0, 30];
  const inFirstStage = index % 2;
  const inSecondStage = index % 3 === 0 ? 1 : 0;
  const inLastStage = index % 5 === 0 ? 1 : 0;
  return [inFirstStage, inSecondStage, 0, 0, inLastStage];
}

/** The ratings that the raters give to each applicant in turn. */
const stars: readonly Rating['stars'][][] = [[4], [3, 4], [], [5], [2, 3], [3]];
const comments = [undefined, 'Friendly, and quick to learn.', 'Would come on weekends, too.'];

function samplePostingsOf({ caid }: Company): readonly SamplePosting[] {
  if (caid === 'A10071') return bakeryPostings;
  return caid === 'A10120' ? marketPostings() : [];
}

export function addSamplePostings(book: PostingBook): void {
  const { company, world } = book;
  const isBakery = company.caid === 'A10071';
  const creator = world.users.find(({ username }) => username === (isBakery ? 'admin' : 'group'))!;
  const { locations, managers } = book;
  const raters = managers
    .filter(({ ueid }) => !isBakery || ['W1001', 'W1004'].includes(ueid))
    .slice(0, 2);
  const now = book.now();

  for (const [index, sample] of samplePostingsOf(company).entries()) {
    const { details, locationIndex = -1, daysAgo, state = active, boards, otherFields } = sample;
    const { managers: managerIds = [], applicants = [] } = sample;
    const createdAt = now - daysAgo * day - (index % 9) * 3_600_000;
    const publishedAt = isBakery && index === slowPostingIndex ? now + 55_000 : createdAt;
    const posting = book.add(
      {
        details: {
          type: '',
          description: '',
          locationId: locations[locationIndex]?.id ?? '',
          title: '',
          ...details,
        },
        state,
        managers: managers.filter(({ ueid }) => managerIds.includes(ueid)),
        hiringPipelineTemplateId: otherFields?.hiringPipelineTemplateId ?? 'H1',
        questionnaireId: otherFields?.questionnaireId,
        step: undefined,
        boards: [],
      },
      creator,
      {
        ...otherFields,
        created: new Date(createdAt).toISOString(),
        ...(boards && { publishedAt }),
      },
    );
    posting.boards = mapValues(boards ?? {}, (tries) => ({
      selected: true,
      tries,
      askedAt: publishedAt,
    }));
    if (publishedAt > now) posting.nextApplicantAt = publishedAt + 20_000;
    addApplicants(book, posting, applicants, createdAt, raters);
  }
  if (isBakery) addSpecialCases(book);
}

function addApplicants(
  book: PostingBook,
  posting: KeptPosting,
  counts: readonly number[],
  since: number,
  raters: readonly Individual[],
): void {
  /** The index of the stage of each applicant. */
  const stageIndexes = counts.flatMap((count, index) => range(count).map(() => index));
  // Boards that refused the job bring no applicants.
  const boards = [
    ...Object.keys(posting.boards).filter((id) => !isRefused(id, posting.boards[id]!)),
    undefined,
  ];
  for (const [index, stageIndex] of stageIndexes.entries()) {
    const shareOfTime = (index + 0.5) / stageIndexes.length;
    const appliedAt = book.now() - shareOfTime * (book.now() - since);
    book.apply(posting, book.newcomer(), {
      stage: posting.stages[stageIndex],
      // Earlier applicants are in later stages.
      appliedAt,
      board: boards[index % boards.length],
      isViewed: stageIndex > 0 || index % 3 === 0,
      ratings: raters.flatMap((author, raterIndex) => {
        const givenStars = stageIndex > 0 && stars[index % stars.length]![raterIndex];
        if (!givenStars) return [];
        const comment = comments[(index + raterIndex) % comments.length];
        return {
          id: book.newId('S'),
          author,
          stars: givenStars,
          comment,
          ratedAt: (appliedAt + book.now()) / 2,
        };
      }),
      hasResume: index !== 3,
    });
  }
}

/**
 * Adds cases that lists and drawers must handle: an applicant with two applications, names with
 * markup, a long name, and hired candidates.
 */
function addSpecialCases(book: PostingBook): void {
  const { applications, company } = book;
  const [baker, counter, pastry] = book.postings.map((posting) =>
    applications.filter((one) => one.posting === posting),
  );
  Object.assign(baker![1]!.applicant, {
    firstName: '<b>Bo</b>',
    lastName: '<script>alert(1)</script>',
  });
  Object.assign(baker![2]!.applicant, {
    firstName: 'Maximiliana-Alexandrina',
    lastName: 'von Hohenstaufen-Wolkenstein-Trostburg',
  });
  counter![0]!.applicant = baker![0]!.applicant;
  const beginner = company.inactivePeople.find(({ status }) => status === 'to begin');
  const isHired = ({ stage }: { stage: { name: string } }) => stage.name === 'Hired';
  const hired = counter!.find(isHired)!;
  if (beginner) {
    const { firstName, lastName, email } = beginner;
    Object.assign(hired.applicant, { firstName, lastName, email });
  }
  hired.hired = { caid: company.caid, weid: beginner?.weid };
  // This hired candidate isn't in the company's list of employees yet.
  pastry!.find(isHired)!.hired = { caid: company.caid };
}
