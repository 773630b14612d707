import { yearOf } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { Candidate, FeedbackTask, Offer } from '../src/candidates/records';
import type {
  JobPortal,
  Questionnaire,
  QuestionnaireDraft,
  TemplateDraft,
} from '../src/preferences/records';
import type { JobApplication, JobPosting, PipelineStage, PipelineTemplate } from '../src/records';

const sandbox = sandboxPerTest('admin');
const base = '/canman-rem/account/A10071';
const { ask, jsonOf, statusOf } = sandbox;
/** Sends a request as the administrator, and returns the content of the response. */
const read = (address: string, body?: object) => jsonOf('admin', address, body);
const readPage = async (address: string) => {
  const response = await ask('admin', `GET ${address}`);
  return response.text();
};
/** Returns the fields for which the service has sent a message. */
async function wrongFieldsIn(address: string, body: object): Promise<string[]> {
  const response = await ask('admin', address, body);
  expect(response.status).toBe(422);
  const { messages } = await response.json();
  return messages.map((message: any) => message.entityIdList[0].entityKey);
}
const wait = (days: number) => sandbox.world.advanceClock(days * 86_400_000);
const formOf = (values: Record<string, string | File>) => {
  const form = new FormData();
  for (const [name, value] of Object.entries(values)) form.append(name, value);
  return form;
};

const stage = (id: string, name: string, fields: Partial<PipelineStage> = {}): PipelineStage => ({
  id,
  name,
  isFinal: false,
  actions: [],
  ...fields,
});
const finalStages = [
  stage('y', 'Hired', { isFinal: true, isHired: true }),
  stage('n', 'Not selected', { isFinal: true }),
];
const sendMessage = {
  trigger: 'STAGE_REACHED',
  type: 'SEND_MESSAGE',
  recipients: [],
  text: 'Welcome, and thank you.',
};
const askTove = { trigger: 'STAGE_REACHED', type: 'REQUEST_FEEDBACK', recipients: ['W1004'] };
const draft: TemplateDraft = {
  name: 'Night shift',
  stages: [
    stage('a', 'New', { actions: [sendMessage] }),
    stage('b', 'Trial shift', { actions: [sendMessage, askTove] }),
    ...finalStages,
  ],
};
const addTemplate = (): Promise<PipelineTemplate> =>
  read(`POST ${base}/hiringPipelineTemplate`, { ...draft, requestId: 't1' });
async function publishJobWith(fields: object): Promise<JobPosting> {
  const details = {
    title: 'Night baker',
    type: 'FULL_TIME',
    locationId: 'P110',
    description: 'Bakes.',
  };
  const { id } = await read(`POST ${base}/jobPosting`, {
    details,
    state: 'ACTIVE',
    boards: [],
    requestId: 'p1',
    ...fields,
  });
  await read(`POST ${base}/jobPosting/${id}/publish`, {});
  wait(0.0001);
  return read(`GET ${base}/jobPosting/${id}`);
}
const applicant = { firstName: 'Jo', lastName: 'Doe', email: 'jo@example.com' };
const applicationsOf = ({ id }: JobPosting): Promise<JobApplication[]> =>
  read(`GET ${base}/jobPosting/${id}/application`);

test('Candidates get a message each time they reach a stage, but a colleague is asked for feedback once', async () => {
  const { outbox } = sandbox.world;
  const template = await addTemplate();
  const posting = await publishJobWith({ hiringPipelineTemplateId: template.id });
  await ask('admin', `POST ${posting.applyUrl}`, formOf(applicant));
  await ask('admin', `POST ${posting.applyUrl}`, formOf(applicant));
  expect(outbox).toMatchObject([{ to: 'jo@example.com', text: sendMessage.text }]);

  const [{ applicantId }] = (await applicationsOf(posting)) as [JobApplication];
  const moveTo = (status: string) =>
    read(`PUT ${base}/applicant/${applicantId}/status`, { status, jobPostId: posting.id });
  await moveTo('Trial shift');
  await moveTo('Trial shift');
  await moveTo('New');
  await moveTo('Trial shift');
  expect(outbox.map(({ to }) => to)).toEqual([
    'jo@example.com',
    'jo@example.com',
    'tove.eriksen@example.com',
    'jo@example.com',
    'jo@example.com',
  ]);
  const tasks: FeedbackTask[] = await jsonOf('supervisor', `GET ${base}/feedbackTask`);
  expect(tasks).toContainEqual(
    expect.objectContaining({ applicantId, requestedBy: 'Nora Okafor' }),
  );
});

test('Jobs keep their stages when their hiring template is changed or deleted', async () => {
  const markets = '/canman-rem/account/A10120';
  const stagesOfAllJobs = async () => {
    const postings: JobPosting[] = await jsonOf('group', `GET ${markets}/jobPosting`);
    return postings.map(({ stages }) => stages);
  };
  const stagesBefore = await stagesOfAllJobs();
  const templates = `${markets}/hiringPipelineTemplate`;
  const stages = draft.stages.map((one) => ({ ...one, actions: [] }));
  const changed = await jsonOf('group', `PUT ${templates}/H1`, { name: 'Other', stages });
  expect(changed.stages).toHaveLength(4);
  expect(await statusOf('group', `DELETE ${templates}/H1`)).toBe(204);
  expect(await stagesOfAllJobs()).toEqual(stagesBefore);

  await ask('group', `DELETE ${templates}/H3`);
  const remaining = await jsonOf('group', `GET ${templates}`);
  expect(remaining).toMatchObject([{ id: 'H2', isDefault: true }]);
});

test('A job’s stages can be renamed and reordered, but a stage with candidates can’t be deleted', async () => {
  const [posting] = (await read(`GET ${base}/jobPosting`)) as [JobPosting];
  const { id, stages } = posting;
  const save = (changed: PipelineStage[]) =>
    ask('admin', `PUT ${base}/jobPosting/${id}/stages`, { stages: changed });
  const refused = await save(stages.filter(({ name }) => name !== 'Phone call'));
  expect(refused.status).toBe(422);
  const { messages } = await refused.json();
  expect(messages[0].messageText).toContain('“Phone call”');

  const [first, call, ...others] = stages as [PipelineStage, PipelineStage, ...PipelineStage[]];
  const changed = [call, { ...first, name: 'Applied' }, stage('x', 'Visit'), ...others];
  const countIn = async (stageName: string) => {
    const applications = await applicationsOf(posting);
    return applications.filter(({ status }) => status === stageName).length;
  };
  const countBefore = await countIn('New');
  const saved = await save(changed);
  expect(saved.status).toBe(200);
  expect(await countIn('Applied')).toBe(countBefore);
  expect(await countIn('New')).toBe(0);
  const [template] = await read(`GET ${base}/hiringPipelineTemplate`);
  expect(template.stages[0].name).toBe('New');
});

test.each([
  {
    fault: 'two stages with the same name',
    stages: [stage('a', 'New'), stage('b', 'new '), ...finalStages],
  },
  { fault: 'no stage for rejected candidates', stages: [stage('a', 'New'), finalStages[0]] },
  {
    fault: 'a final stage in the middle',
    stages: [stage('a', 'New'), ...finalStages, stage('b', 'Call')],
  },
  {
    fault: 'a feedback request to nobody',
    stages: [stage('a', 'New', { actions: [{ ...askTove, recipients: [] }] }), ...finalStages],
  },
  {
    fault: 'a feedback request to a stranger',
    stages: [stage('a', 'New', { actions: [{ ...askTove, recipients: ['W1'] }] }), ...finalStages],
  },
])('Refuses a hiring template with $fault', async ({ stages }) => {
  const template = { ...draft, stages, requestId: 't2' };
  expect(await wrongFieldsIn(`POST ${base}/hiringPipelineTemplate`, template)).toEqual(['stages']);
});

test('Refuses a hiring template without a name', async () => {
  const template = { ...draft, name: ' ', requestId: 't2' };
  expect(await wrongFieldsIn(`POST ${base}/hiringPipelineTemplate`, template)).toEqual(['name']);
});

test('A hiring template that is sent twice is saved once', async () => {
  const first = await addTemplate();
  const second = await addTemplate();
  expect(second.id).toBe(first.id);
});

const questions: QuestionnaireDraft = {
  title: 'Nights',
  questions: [
    { id: '1', text: 'Do you like <b>rye</b>?', type: 'YES_NO', isRequired: true },
    {
      id: '2',
      text: 'From when on?',
      type: 'CHOICE',
      choices: ['May', 'June "26"'],
      isRequired: true,
    },
    { id: '3', text: 'Anything else?', type: 'TEXT' },
  ],
};

test('Applicants have to answer a job’s questions, and their answers stay when the questions change', async () => {
  const questionnaires = `${base}/questionnaire`;
  const { id }: Questionnaire = await read(`POST ${questionnaires}`, {
    ...questions,
    requestId: 'q1',
  });
  const posting = await publishJobWith({ questionnaireId: id });
  const openedPage = await readPage(posting.applyUrl!);
  expect(openedPage).toContain('Do you like &lt;b&gt;rye&lt;/b&gt;?');

  const apply = (answers: Record<string, string>) =>
    ask('admin', `POST ${posting.applyUrl}`, formOf({ ...applicant, ...answers }));
  const refused = await apply({ 'answer-1': 'Perhaps', 'answer-2': 'June "26"' });
  expect(refused.status).toBe(422);
  expect(await refused.text()).toContain('value="June &quot;26&quot;" required checked');
  expect(await applicationsOf(posting)).toEqual([]);
  const accepted = await apply({ 'answer-1': 'Yes', 'answer-2': 'June "26"' });
  expect(accepted.status).toBe(200);

  const changed = [{ ...questions.questions[0]!, text: 'Do you like spelt?' }];
  await ask('admin', `PUT ${questionnaires}/${id}`, { title: 'Nights', questions: changed });
  await ask('admin', `DELETE ${questionnaires}/${id}`);
  const [{ applicantId }] = (await applicationsOf(posting)) as [JobApplication];
  const { answers }: Candidate = await read(
    `GET ${base}/jobPosting/${posting.id}/applicant/${applicantId}`,
  );
  expect(answers).toEqual([
    { question: 'Do you like <b>rye</b>?', answer: 'Yes' },
    { question: 'From when on?', answer: 'June "26"' },
  ]);
  const { questionnaireId }: JobPosting = await read(`GET ${base}/jobPosting/${posting.id}`);
  expect(questionnaireId).toBeUndefined();
  expect(await readPage(posting.applyUrl!)).not.toContain('spelt');
});

test('A questionnaire without a title, with an empty question or with a single choice is refused', async () => {
  const wrong = [
    { ...questions.questions[0]!, text: '' },
    { ...questions.questions[1]!, choices: ['May', 'May '] },
  ];
  const sent = { title: '', questions: wrong, requestId: 'q1' };
  const wrongFields = await wrongFieldsIn(`POST ${base}/questionnaire`, sent);
  expect(wrongFields).toEqual(['title', 'questions', 'questions']);
});

test('The job portal shows the company’s open jobs at its own URL', async () => {
  const portal: JobPortal = await read(`GET ${base}/jobPortal`);
  const saved: JobPortal = await read(`PUT ${base}/jobPortal`, {
    ...portal,
    urlName: 'juniper',
    color: '#0a7d5b',
    description: 'Bread & more',
  });
  const response = await ask('employee', `GET ${saved.url}`);
  const page = await response.text();
  expect(page).toContain('#0a7d5b');
  expect(page).toContain('Bread &amp; more');
  expect(page).not.toContain('Pastry chef');
  const [, driverPage] = /<a href="([^"]+)">Driver</.exec(page)!;
  expect(await readPage(driverPage!)).toContain('Do you have a driving license?');
  expect(await statusOf('admin', `GET ${portal.url}`)).toBe(404);
});

test('The job portal refuses invalid values and the address of another company', async () => {
  const portal: JobPortal = await read(`GET ${base}/jobPortal`);
  const invalid = { companyName: '', urlName: 'Bäckerei/..', color: 'red;background:url(x)' };
  const wrongFields = await wrongFieldsIn(`PUT ${base}/jobPortal`, { ...portal, ...invalid });
  expect(wrongFields).toEqual(['companyName', 'urlName', 'color']);
  const otherAddress = { ...portal, urlName: 'larkspur-markets' };
  expect(await wrongFieldsIn(`PUT ${base}/jobPortal`, otherAddress)).toEqual(['urlName']);
});

test('Only PNG and JPEG files are accepted as images, and the job portal shows them at once', async () => {
  const send = (content: BlobPart, type = 'LOGO') =>
    ask(
      'admin',
      `POST ${base}/jobPortal/image/${type}`,
      formOf({ file: new File([content], 'logo.png', { type: 'image/png' }) }),
    );
  const png = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 1]);
  const vectorImage = await send('<svg onload="alert(1)"/>');
  expect(vectorImage.status).toBe(422);
  const tooLarge = await send(new Uint8Array(5 * 1024 * 1024 + 1));
  expect(tooLarge.status).toBe(422);
  const unknownType = await send(png, 'SCRIPT');
  expect(unknownType.status).toBe(404);

  const accepted = await send(png);
  const { logo, url }: JobPortal = await accepted.json();
  expect(await readPage(url!)).toContain(logo);
  const image = await ask('admin', `GET ${logo}`);
  expect(image.headers.get('content-type')).toBe('image/png');
  expect(new Uint8Array(await image.arrayBuffer())).toEqual(png);
  const withoutLogo: JobPortal = await read(`DELETE ${base}/jobPortal/image/LOGO`);
  expect(withoutLogo.logo).toBeUndefined();
  expect(await statusOf('admin', `GET ${logo}`)).toBe(404);
});

/** An application without an offer. */
async function applicationWithoutOffer(): Promise<JobApplication> {
  const applications: JobApplication[] = await read(`GET ${base}/jobPosting/P10071-1/application`);
  return applications[1]!;
}

test('An offer can be answered only once, and not after it was withdrawn or has expired', async () => {
  const { applicationId } = await applicationWithoutOffer();
  const offers = `${base}/application/${applicationId}/offer`;
  const today = sandbox.world.now().toISOString().slice(0, 10);
  const letter = { text: 'Bake with us.', startDate: `${yearOf(today) + 1}-02-01` };
  /** Returns the offer, and the address of its page from the email to the applicant. */
  const sendOffer = async (fields: object) => {
    const offer: Offer = await read(`POST ${offers}`, { ...letter, ...fields });
    const { text = '' } = sandbox.world.outbox.at(-1)!;
    return { id: offer.id, page: /\S+$/.exec(text)![0] };
  };
  const applicantAnswers = async (page: string, answer: 'ACCEPTED' | 'DECLINED') => {
    const response = await ask('admin', `POST ${page}`, formOf({ answer }));
    return response.text();
  };

  const withdrawn = await sendOffer({ requestId: 'o1' });
  const sentAgain = await sendOffer({ requestId: 'o1' });
  expect(sentAgain.id).toBe(withdrawn.id);
  expect(await statusOf('admin', `POST ${offers}/${withdrawn.id}/withdraw`)).toBe(200);
  expect(await applicantAnswers(withdrawn.page, 'ACCEPTED')).toContain('has been withdrawn');

  const expired = await sendOffer({ requestId: 'o2', answerBy: today });
  wait(2);
  expect(await applicantAnswers(expired.page, 'ACCEPTED')).toContain('This offer has expired.');

  const accepted = await sendOffer({ requestId: 'o3' });
  await applicantAnswers(accepted.page, 'ACCEPTED');
  expect(await applicantAnswers(accepted.page, 'DECLINED')).toContain(
    'You have accepted this offer.',
  );
  const saved: Offer[] = await read(`GET ${offers}`);
  const states = saved.map(({ state }) => state).toSorted();
  expect(states).toEqual(['ACCEPTED', 'SENT', 'WITHDRAWN']);
});

test('An offer without a text, with days in the past or with a wrong pay range is refused', async () => {
  const { applicationId } = await applicationWithoutOffer();
  const pastDay = '2020-01-01';
  const wrong = {
    text: '',
    startDate: pastDay,
    answerBy: pastDay,
    salary: { minimumPay: '9', maximumPay: '8', payPeriod: 'HOUR' },
    requestId: 'o3',
  };
  const wrongFields = await wrongFieldsIn(`POST ${base}/application/${applicationId}/offer`, wrong);
  expect(wrongFields).toEqual(['text', 'salary', 'startDate', 'answerBy']);
});

test.each([
  { username: 'supervisor', role: 'is only asked for feedback, can’t read offers', status: 403 },
  { username: 'advisor', role: 'edits jobs, can read offers', status: 200 },
])('The $username, who $role', async ({ username, status }) => {
  const { applicationId } = await applicationWithoutOffer();
  const offers = `${base}/application/${applicationId}/offer`;
  expect(await statusOf(username, `GET ${offers}`)).toBe(status);
});

test.each(['supervisor', 'advisor'])(
  'The %s can’t send offers or change how the company hires',
  async (username) => {
    const { applicationId } = await applicationWithoutOffer();
    const offer = { text: 'Bake with us.', startDate: '2030-01-01', requestId: 'o' };
    const offers = `${base}/application/${applicationId}/offer`;
    expect(await statusOf(username, `POST ${offers}`, offer)).toBe(403);
    const template = { ...draft, requestId: 't' };
    expect(await statusOf(username, `POST ${base}/hiringPipelineTemplate`, template)).toBe(403);
    expect(await statusOf(username, `GET ${base}/questionnaire/Q1`)).toBe(403);
    expect(await statusOf(username, `GET ${base}/jobPortal`)).toBe(403);
  },
);
