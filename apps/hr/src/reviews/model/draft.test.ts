import { expect, test, vi } from 'vitest';
import { noEndDay } from '../../data/review-codes';
import type {
  Question,
  Review,
  ReviewDefinition,
  ReviewSchedule,
  ScheduleType,
} from '../../data/review-records';
import { copyOf, newReview, ReviewDraft } from './draft';
import { editablePartsOf } from './editable-parts';

const question = { questionId: 10, isScoringRequired: true, isWrittenResponseRequired: false };
const setupData = { employees: [], positions: [], library: [], methods: [] };
const draftOf = (more: Partial<Review>) =>
  new ReviewDraft({ ...newReview('A1'), ...more }, setupData);

test.each<{
  scheduleType: ScheduleType;
  schedule: ReviewSchedule;
  endDate: string;
  relativeDays: ReviewSchedule;
}>([
  {
    scheduleType: 'anniversaryYearly',
    schedule: { startModifier: 30, endModifier: 10, dateOption: 'before' },
    endDate: '12/31/2026',
    relativeDays: { relativeStart: -30, relativeEnd: -20, duration: 345 },
  },
  {
    scheduleType: 'anniversaryInstance',
    schedule: { startModifier: 30, endModifier: 10, dateOption: 'after' },
    endDate: '12/31/2026',
    relativeDays: { relativeStart: 30, relativeEnd: 40, duration: 405 },
  },
  {
    scheduleType: 'newHire',
    schedule: { startModifier: 80, endModifier: 14 },
    endDate: '1/31/2026',
    relativeDays: { relativeStart: 80, relativeEnd: 94, duration: '124.23:59:59' },
  },
])(
  'A review of type $scheduleType with $schedule is sent with days relative to each employee’s own date',
  ({ scheduleType, schedule, endDate, relativeDays }) => {
    const draft = draftOf({
      reviewPeriod: { startDate: '1/1/2026', endDate },
      schedules: { scheduleType, manager: schedule },
    });
    expect(draft.recordToSend().schedules.manager).toEqual({
      ...schedule,
      ...relativeDays,
      startDate: '1/1/2026',
    });
  },
);

test('A copied review keeps its content, but not its peers or an end date in the past', () => {
  const schedules = {
    scheduleType: 'yearly',
    manager: { startDate: '1/1/2026', duration: '9.23:59:59' },
  } as const;
  const peer = { sections: [], revieweeToReviewers: [] };
  // A field that the service may add later.
  const unknownField = { language: 'es' };
  const source = {
    ...newReview('A1'),
    ...unknownField,
    requestId: 'r',
    reviewId: 7,
    isNew: false,
    title: 'Year',
    definitions: { peer },
  };
  const copied = (recurrenceEndDate: string) =>
    copyOf({ ...source, schedules: { ...schedules, recurrenceEndDate } }, '2026-06-01');
  expect(copied('5/31/2026')).toMatchObject({
    ...unknownField,
    reviewId: 7,
    isNew: true,
    isCopy: true,
    title: 'Year',
    definitions: { peer: { sections: [] } },
    schedules: { recurrenceEndDate: null, manager: {} },
  });
  expect(copied('5/31/2026')).not.toHaveProperty('requestId');
  expect(copied('5/31/2026').definitions.peer).not.toHaveProperty('revieweeToReviewers');
  expect(copied('5/31/2026').schedules.manager).toEqual({});
  expect(copied('6/2/2026').schedules.recurrenceEndDate).toBe('6/2/2026');
});

test('A new-hire review includes all employees hired from today on and names its scoring method', () => {
  const methods = [
    {
      id: 1,
      title: 'Usual',
      scoringValues: [1, 5].map((value) => ({ id: value, value, title: '', ordinality: value })),
    },
  ];
  const draft = new ReviewDraft(newReview('A1'), { ...setupData, methods });
  draft.addReviewer('manager');
  draft.setKind('newhire');
  const { reviewPeriod, reviewees, definitions } = draft.recordToSend();
  expect(reviewPeriod.startDate).toMatch(/^\d{1,2}\/\d{1,2}\/\d{4}$/);
  expect(reviewees.isAllEmployees).toBe(true);
  expect(definitions.manager!.scoringMethodTitle).toBe('1 - 5, Usual');
  // New-hire reviews are about all employees. That choice must not stay when the user switches to
  // another kind.
  draft.setKind('custom');
  expect(draft.review.reviewees.isAllEmployees).toBe(false);
});

test('A custom scoring method is sent in its latest version to all reviewers who use it', () => {
  const made = (title: string) => ({
    id: -1,
    title,
    scoringValues: [{ id: -1, value: 1, title: 'Good', ordinality: 1 }],
  });
  const definition = { sections: [], scoringMethodId: -1 };
  const draft = draftOf({ definitions: { self: definition, manager: definition } });
  draft.methods = [made('Stars')];
  draft.methods = [made('Points')];
  const { self, manager } = draft.recordToSend().definitions;
  for (const one of [self, manager])
    expect(one).toMatchObject({
      scoringMethodTitle: '1 - 1, Points',
      customScoringMethodDefinition: { title: 'Points' },
    });
});

test('Changing the questions of a review keeps the peers that supervisors have chosen meanwhile', async () => {
  const reviewWithPeers = (
    revieweeToReviewers: ReviewDefinition['revieweeToReviewers'],
  ): Review => ({
    ...newReview('A1'),
    schedules: { scheduleType: 'instance', peer: {} },
    definitions: {
      peer: { sections: [{ sectionId: 1, name: '', questions: [question] }], revieweeToReviewers },
    },
  });
  const draft = draftOf(reviewWithPeers([]));
  draft.change(({ definitions }) =>
    Object.assign(definitions.peer!.sections[0]!, { name: 'Together' }),
  );
  const chosenPeers = [
    {
      revieweeWEId: 'W1',
      reviewers: { WEIdsStatuses: [{ ReviewerWEId: 'W2', AssessmentStatusId: 1 }] },
    },
  ];
  const sent: Review[] = [];
  await draft.update(
    async () => reviewWithPeers(chosenPeers),
    async (review) => void sent.push(review),
  );
  const { peer } = sent[0]!.definitions;
  expect(peer!.sections[0]!.name).toBe('Together');
  expect(peer!.revieweeToReviewers).toEqual(chosenPeers);
});

test('Saving a review keeps the employees and schedules that a colleague has changed meanwhile', async () => {
  const day = (startDate: string): ReviewSchedule => ({ startDate, duration: '9.23:59:59' });
  const reviewOf = (
    WEIds: string[],
    scheduleType: ScheduleType,
    manager: ReviewSchedule,
  ): Review => ({
    ...newReview('A1'),
    reviewees: { isAllEmployees: false, WEIds, positionEntIds: [] },
    schedules: { scheduleType, self: day('1/1/2026'), manager },
  });
  const draft = draftOf(reviewOf([], 'monthly', day('1/1/2026')));
  draft.change(({ reviewees, schedules }) => {
    reviewees.positionEntIds = ['P1'];
    schedules.self = day('2/2/2026');
  });
  const reviewOfColleague = reviewOf(['W1'], 'quarterly', day('3/3/2026'));
  const sent: Review[] = [];
  await draft.update(
    async () => reviewOfColleague,
    async (review) => void sent.push(review),
  );
  expect(sent[0]).toMatchObject({
    reviewees: { WEIds: ['W1'], positionEntIds: ['P1'] },
    schedules: { ...reviewOfColleague.schedules, self: day('2/2/2026') },
  });
});

test('Reviewers removed by a colleague keep their questions if the user changes their dates', async () => {
  const definition = { sections: [{ sectionId: 1, name: '', questions: [question] }] };
  const days = { startDate: '1/1/2026' };
  const reviewWithReviewers = (...types: ('self' | 'manager')[]): Review => ({
    ...newReview('A1'),
    schedules: {
      scheduleType: 'instance',
      ...Object.fromEntries(types.map((type) => [type, days])),
    },
    definitions: Object.fromEntries(types.map((type) => [type, definition])),
  });
  const draft = draftOf(reviewWithReviewers('self', 'manager'));
  draft.change(({ schedules }) => Object.assign(schedules, { manager: { startDate: '2/2/2026' } }));
  const sentReviews: Review[] = [];
  const save = () =>
    draft.update(
      async () => reviewWithReviewers('self'),
      async (review) => void sentReviews.push(review),
    );
  // The first attempt only tells the user that a colleague has changed the same part.
  await expect(save()).rejects.toThrow();
  await save();
  expect(sentReviews).toMatchObject([
    {
      schedules: { manager: { startDate: '2/2/2026' } },
      definitions: { self: definition, manager: definition },
    },
  ]);
});

test('Changes by two users to the questions of the same reviewers are both kept', async () => {
  const reviewWithSection = (name: string, ...questions: Question[]): Review => ({
    ...newReview('A1'),
    schedules: { scheduleType: 'instance', self: {} },
    definitions: { self: { sections: [{ sectionId: 1, name, questions }] } },
  });
  const draft = draftOf(reviewWithSection('Work', question));
  draft.change(({ definitions }) =>
    Object.assign(definitions.self!.sections[0]!, { name: 'Your work' }),
  );
  const reviewOfColleague = reviewWithSection('Work', question, { ...question, questionId: 11 });
  const sent: Review[] = [];
  await draft.update(
    async () => reviewOfColleague,
    async (review) => void sent.push(review),
  );
  const [section] = sent[0]!.definitions.self!.sections;
  expect(section!.name).toBe('Your work');
  expect(section!.questions).toEqual(reviewOfColleague.definitions.self!.sections[0]!.questions);
});

test('Once a review has started, its questions can’t change and employees can only be added', async () => {
  const storedReview: Review = {
    ...newReview('A1'),
    ...{ isNew: false, status: 'active', areAssessmentsCreated: true },
    reviewees: { isAllEmployees: false, WEIds: ['W1'], positionEntIds: [] },
    schedules: { scheduleType: 'instance', self: {} },
    definitions: { self: { sections: [{ sectionId: 1, name: '', questions: [question] }] } },
  };
  /** Returns whether the change was sent. */
  const isSaved = async (change: (review: Review) => unknown) => {
    const draft = new ReviewDraft(structuredClone(storedReview), setupData);
    draft.change(change);
    const readStarted = async () => ({ ...structuredClone(storedReview), isReviewStarted: true });
    const write = vi.fn(async () => undefined);
    await draft.update(readStarted, write).catch(() => undefined);
    return write.mock.calls.length === 1;
  };
  const newQuestion = { ...question, questionId: 11 };
  const addQuestion = ({ definitions }: Review) =>
    definitions.self!.sections[0]!.questions.unshift(newQuestion);
  expect(await isSaved(addQuestion)).toBe(false);
  expect(await isSaved(({ reviewees }) => reviewees.WEIds.pop())).toBe(false);
  expect(await isSaved(({ reviewees }) => reviewees.WEIds.push('W2'))).toBe(true);
});

test.each([
  ['changed them too', [50, 20, 30], [40, 40, 20]],
  ['removed a section', [60, 40], [40, 40, 20]],
  ['added a section', [10, 10, 10, 70], [40, 40, 20, 0]],
])(
  'Changed section weights still add up to 100 after a colleague has %s',
  async (_case, weights, expected) => {
    const reviewWithWeights = (...weights: number[]): Review => ({
      ...newReview('A1'),
      schedules: { scheduleType: 'instance', self: {} },
      definitions: {
        self: {
          sections: weights.map((weight, index) => ({
            sectionId: index + 1,
            name: '',
            questions: [question],
            weight,
          })),
        },
      },
    });
    const draft = draftOf(reviewWithWeights(40, 30, 30));
    draft.change(({ definitions }) => {
      for (const [index, weight] of [40, 40, 20].entries())
        definitions.self!.sections[index]!.weight = weight;
    });
    const sentReviews: Review[] = [];
    const save = () =>
      draft.update(
        async () => reviewWithWeights(...weights),
        async (review) => void sentReviews.push(review),
      );
    // The first attempt only tells the user that a colleague has changed the same part.
    await expect(save()).rejects.toThrow();
    await save();
    expect(sentReviews[0]!.definitions.self!.sections.map(({ weight }) => weight)).toEqual(
      expected,
    );
  },
);

test('A colleague’s change to a review is kept even if the response is lost repeatedly', async () => {
  const openedReview = { ...newReview('A1'), isNew: false, reviewId: 7, title: 'Year' };
  const draft = new ReviewDraft(openedReview, setupData);
  draft.change((review) => Object.assign(review, { isCopy: true }));
  const sentReviews: Review[] = [];
  const saveAndLoseAnswer = async (review: Review) => {
    sentReviews.push(review);
    throw new TypeError('Failed to fetch');
  };
  const reviewOfColleague = { ...openedReview, title: 'Year 2026' };
  await expect(draft.update(async () => reviewOfColleague, saveAndLoseAnswer)).rejects.toThrow();
  await draft.update(async () => sentReviews[0]!, saveAndLoseAnswer);
  expect(sentReviews.map(({ title }) => title)).toEqual(['Year 2026', 'Year 2026']);
});

test('A new section saved with a lost response isn’t added again, whatever its ID is', async () => {
  const self = { sections: [{ sectionId: 1, name: 'Work', questions: [question] }] };
  const storedReview = {
    ...newReview('A1'),
    isNew: false,
    reviewId: 7,
    schedules: { scheduleType: 'instance', self: {} },
    definitions: { self },
  } as Review;
  const draft = new ReviewDraft(storedReview, setupData);
  draft.addSection('self');
  let currentReview = storedReview;
  const saveAndLoseAnswer = async (review: Review) => {
    currentReview = structuredClone(review);
    currentReview.definitions.self!.sections[1]!.sectionId = 47;
    throw new TypeError('Failed to fetch');
  };
  await draft.update(async () => currentReview, saveAndLoseAnswer);
  expect(currentReview.definitions.self!.sections.map(({ sectionId }) => sectionId)).toEqual([
    1, 47,
  ]);
});

test('Questions to which the service gave the same ID get distinct IDs', () => {
  const own = { ...question, questionId: 0 };
  const manager = {
    sections: [{ sectionId: 1, name: '', questions: [question, own, { ...own }] }],
  };
  const { review } = draftOf({
    schedules: { scheduleType: 'instance', manager: {} },
    definitions: { manager },
  });
  expect(
    review.definitions.manager!.sections[0]!.questions.map(({ questionId }) => questionId),
  ).toEqual([10, -1, -2]);
});

test('Removing a type of reviewer also removes its questions, dates and reminder', () => {
  const draft = draftOf({ reviewPeriod: { startDate: '1/1/2026', endDate: noEndDay } });
  draft.addReviewer('manager');
  draft.change((review) =>
    review.reviewAdditionalReminders.push({ reviewTypeId: 2, frequency: 3 }, { reviewTypeId: 1 }),
  );
  expect(draft.isDirty).toBe(true);
  draft.removeReviewer('manager');
  expect(draft.review).toMatchObject({
    definitions: {},
    reviewAdditionalReminders: [{ reviewTypeId: 1 }],
  });
  draft.change((review) => review.reviewAdditionalReminders.pop());
  expect(draft.isDirty).toBe(false);
});

test('Changing the review type or the reviewers and then switching back restores everything', () => {
  const days = { startDate: '1/1/2027', duration: '9.23:59:59' };
  const draft = draftOf({
    reviewPeriod: { startDate: '10/1/2026', endDate: '12/31/2026' },
    reviewees: { isAllEmployees: false, WEIds: ['W1'], positionEntIds: [] },
    schedules: { scheduleType: 'quarterly', self: days, manager: days },
    definitions: {
      self: { sections: [] },
      manager: { sections: [{ sectionId: 1, name: 'Work', questions: [question] }] },
    },
    reviewAdditionalReminders: [{ reviewTypeId: 2, frequency: 3 }, { reviewTypeId: 1 }],
  });
  for (const kind of ['newhire', 'anniversary', 'custom'] as const) draft.setKind(kind);
  expect(draft.isDirty).toBe(false);
  draft.removeReviewer('manager');
  draft.addReviewer('manager');
  expect(draft.isDirty).toBe(false);

  // Days aren't restored if they belong to another kind of schedule.
  draft.removeReviewer('manager');
  draft.setKind('anniversary');
  draft.addReviewer('manager');
  expect(draft.review.schedules.manager).toEqual({});
  expect(draft.review.definitions.manager!.sections[0]!.questions).toHaveLength(1);
});

test('Copying questions to other reviewers leaves the original questions unchanged', () => {
  const own = {
    text: 'What next?',
    topicId: -1,
    isScoringRequired: false,
    isWrittenResponseRequired: true,
  };
  const self = {
    sections: [3, 4, 5].map((sectionId) => ({ sectionId, name: '', questions: [question, own] })),
    topics: [{ topicId: -1, title: 'Plans' }],
  };
  const draft = draftOf({
    schedules: { scheduleType: 'instance', self: {} },
    definitions: { self },
  });
  draft.addReviewer('manager');
  expect(draft.questionSourceFor('manager')).toBe('self');
  draft.copyQuestions('self', 'manager');
  const { sections } = draft.review.definitions.manager!;
  expect(sections.map(({ sectionId }) => sectionId)).toEqual([-1, -2, -3]);
  expect(draft.wordsOf('manager', sections[0]!.questions[1]!)).toEqual({
    text: 'What next?',
    topic: 'Plans',
  });
  draft.removeQuestion({ type: 'manager', sectionId: -1 }, sections[0]!.questions[0]!);
  expect(draft.review.definitions.self!.sections[0]!.questions).toHaveLength(2);
});

const editablePartNames = (more: Partial<Review>) => {
  const changes = editablePartsOf({
    ...newReview('A1'),
    isNew: false,
    areAssessmentsCreated: true,
    ...more,
  });
  return Object.entries(changes).flatMap(([name, isOn]) => (isOn ? name : []));
};

test.each<[string, Partial<Review>, string]>([
  [
    'upcoming',
    { status: 'upcoming' },
    'texts reviewees moreReviewees reviewers questions firstDay lastDay begin end',
  ],
  [
    'active, before a reviewer has started',
    { status: 'active' },
    'reviewees moreReviewees reviewers questions firstDay lastDay begin end',
  ],
  [
    'active, after a reviewer has started',
    { status: 'active', isReviewStarted: true },
    'moreReviewees lastDay end',
  ],
  ['complete', { status: 'complete', isReviewStarted: true }, 'texts'],
  ['incomplete', { status: 'incomplete', isReviewStarted: true }, ''],
  ['imported', { status: 'imported' }, ''],
])('Allows only the right changes to a review that is %s', (_, review, names) =>
  expect(editablePartNames(review).join(' ')).toBe(names),
);
