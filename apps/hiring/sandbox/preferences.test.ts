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
const ask = (address: string, sent?: object, username = 'admin') =>
  sandbox.ask(username, address, sent);
const read = async (address: string, sent?: object, username?: string) =>
  (await ask(address, sent, username)).json();
const statusOf = async (...asked: Parameters<typeof ask>) => (await ask(...asked)).status;
const fieldsIn = async (...asked: Parameters<typeof ask>) => {
  const answer = await ask(...asked);
  return [
    answer.status,
    ...((await answer.json()).messages ?? []).map((one: any) => one.entityIdList?.[0].entityKey),
  ];
};
const wait = (days: number) => sandbox.world.advanceClock(days * 86_400_000);
const letters = () => sandbox.world.outbox.map(({ to, text }) => [to, text]);
const formOf = (values: Record<string, string | File>) => {
  const form = new FormData();
  for (const [name, value] of Object.entries(values)) form.append(name, value);
  return form;
};

const stage = (id: string, name: string, more: Partial<PipelineStage> = {}): PipelineStage => ({
  id,
  name,
  isFinal: false,
  actions: [],
  ...more,
});
const ends = [
  stage('y', 'Hired', { isFinal: true, isHired: true }),
  stage('n', 'Not selected', { isFinal: true }),
];
const thank = {
  trigger: 'STAGE_REACHED',
  type: 'SEND_MESSAGE',
  recipients: [],
  text: 'Welcome, and thank you.',
};
const askTove = { trigger: 'STAGE_REACHED', type: 'REQUEST_FEEDBACK', recipients: ['W1004'] };
const draft: TemplateDraft = {
  name: 'Night shift',
  stages: [
    stage('a', 'New', { actions: [thank] }),
    stage('b', 'Trial shift', { actions: [thank, askTove] }),
    ...ends,
  ],
};
const add = (requestId = 't1'): Promise<PipelineTemplate> =>
  read(`POST ${base}/hiringPipelineTemplate`, { ...draft, requestId });
async function publishWith(more: object): Promise<JobPosting> {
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
    ...more,
  });
  await read(`POST ${base}/jobPosting/${id}/publish`, {});
  wait(0.0001);
  return read(`GET ${base}/jobPosting/${id}`);
}
const person = { firstName: 'Jo', lastName: 'Doe', email: 'jo@example.com' };
const applicationsOf = ({ id }: JobPosting): Promise<JobApplication[]> =>
  read(`GET ${base}/jobPosting/${id}/application`);

test('Candidates get a message each time they reach a stage, but a colleague is asked for feedback once', async () => {
  const posting = await publishWith({ hiringPipelineTemplateId: (await add()).id });
  for (const _ of ['once', 'sent again']) await ask(`POST ${posting.applyUrl}`, formOf(person));
  const [{ applicantId }] = (await applicationsOf(posting)) as [JobApplication];
  expect(letters()).toEqual([['jo@example.com', thank.text]]);

  const move = (status: string) =>
    ask(`PUT ${base}/applicant/${applicantId}/status`, { status, jobPostId: posting.id });
  for (const name of ['Trial shift', 'Trial shift', 'New', 'Trial shift']) await move(name);
  expect(letters().map(([to]) => to)).toEqual([
    ...['jo@example.com', 'jo@example.com', 'tove.eriksen@example.com'],
    ...['jo@example.com', 'jo@example.com'],
  ]);
  const tasks: FeedbackTask[] = await read(`GET ${base}/feedbackTask`, undefined, 'supervisor');
  expect(tasks).toContainEqual(
    expect.objectContaining({ applicantId, requestedBy: 'Nora Okafor' }),
  );
});

test('Jobs keep their stages when their hiring template is changed or deleted', async () => {
  const markets = '/canman-rem/account/A10120';
  const stagesOfAll = async () => {
    const postings: JobPosting[] = await read(`GET ${markets}/jobPosting`, undefined, 'group');
    return postings.map(({ stages }) => stages);
  };
  const before = await stagesOfAll();
  const template = `${markets}/hiringPipelineTemplate`;
  const change = { name: 'Other', stages: draft.stages.map((one) => ({ ...one, actions: [] })) };
  expect((await read(`PUT ${template}/H1`, change, 'group')).stages).toHaveLength(4);
  expect(await statusOf(`DELETE ${template}/H1`, undefined, 'group')).toBe(204);
  expect(await stagesOfAll()).toEqual(before);

  await ask(`DELETE ${template}/H3`, undefined, 'group');
  expect(await read(`GET ${template}`, undefined, 'group')).toMatchObject([
    { id: 'H2', isDefault: true },
  ]);
});

test('A job’s stages can be renamed and reordered, but a stage with candidates can’t be deleted', async () => {
  const [posting] = (await read(`GET ${base}/jobPosting`)) as [JobPosting];
  const { id, stages } = posting;
  const save = (changed: PipelineStage[]) =>
    ask(`PUT ${base}/jobPosting/${id}/stages`, { stages: changed });
  const refused = await save(stages.filter(({ name }) => name !== 'Phone call'));
  expect(refused.status).toBe(422);
  expect((await refused.json()).messages[0].messageText).toEqual(
    expect.stringContaining('“Phone call”'),
  );

  const [first, call, ...others] = stages as [PipelineStage, PipelineStage, ...PipelineStage[]];
  const changed = [call, { ...first, name: 'Applied' }, stage('x', 'Visit'), ...others];
  const counts = async () => {
    const applications = await applicationsOf(posting);
    return applications.filter(({ status }) => ['New', 'Applied'].includes(status)).length;
  };
  const before = await counts();
  expect((await save(changed)).status).toBe(200);
  expect(await counts()).toEqual(before);
  const applications = await applicationsOf(posting);
  expect(applications.some(({ status }) => status === 'New')).toBe(false);
  expect((await read(`GET ${base}/hiringPipelineTemplate`))[0].stages[0].name).toBe('New');
});

test.each([
  ['no name', { name: ' ' }, 'name'],
  [
    'two stages of one name',
    { stages: [stage('a', 'New'), stage('b', 'new '), ...ends] },
    'stages',
  ],
  ['nowhere to go for who isn’t hired', { stages: [stage('a', 'New'), ends[0]] }, 'stages'],
  ['an end in the middle', { stages: [stage('a', 'New'), ...ends, stage('b', 'Call')] }, 'stages'],
  [
    'feedback of nobody',
    { stages: [stage('a', 'New', { actions: [{ ...askTove, recipients: [] }] }), ...ends] },
    'stages',
  ],
  [
    'feedback of a stranger',
    { stages: [stage('a', 'New', { actions: [{ ...askTove, recipients: ['W1'] }] }), ...ends] },
    'stages',
  ],
])('Refuses a hiring template with %s', async (_, wrong, field) => {
  expect(
    await fieldsIn(`POST ${base}/hiringPipelineTemplate`, { ...draft, ...wrong, requestId: 't2' }),
  ).toEqual([422, field]);
});

test('A hiring template that is sent twice is saved once', async () => {
  expect((await add()).id).toBe((await add()).id);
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
  const all = `${base}/questionnaire`;
  const { id }: Questionnaire = await read(`POST ${all}`, { ...questions, requestId: 'q1' });
  const posting = await publishWith({ questionnaireId: id });
  expect(await (await ask(`GET ${posting.applyUrl}`)).text()).toContain(
    'Do you like &lt;b&gt;rye&lt;/b&gt;?',
  );

  const apply = (answers: Record<string, string>) =>
    ask(`POST ${posting.applyUrl}`, formOf({ ...person, ...answers }));
  const refused = await apply({ 'answer-1': 'Perhaps', 'answer-2': 'June "26"' });
  const page = await refused.text();
  expect(refused.status).toBe(422);
  expect(page).toContain('value="June &quot;26&quot;" required checked');
  expect(await applicationsOf(posting)).toEqual([]);
  expect((await apply({ 'answer-1': 'Yes', 'answer-2': 'June "26"' })).status).toBe(200);

  const changed = [{ ...questions.questions[0]!, text: 'Do you like spelt?' }];
  await ask(`PUT ${all}/${id}`, { title: 'Nights', questions: changed });
  await ask(`DELETE ${all}/${id}`);
  const [{ applicantId }] = (await applicationsOf(posting)) as [JobApplication];
  const { answers }: Candidate = await read(
    `GET ${base}/jobPosting/${posting.id}/applicant/${applicantId}`,
  );
  expect(answers).toEqual([
    { question: 'Do you like <b>rye</b>?', answer: 'Yes' },
    { question: 'From when on?', answer: 'June "26"' },
  ]);
  expect((await read(`GET ${base}/jobPosting/${posting.id}`)).questionnaireId).toBeUndefined();
  expect(await (await ask(`GET ${posting.applyUrl}`)).text()).not.toContain('spelt');
});

test('A questionnaire without a title, with an empty question or with a single choice is refused', async () => {
  const wrong = [
    { ...questions.questions[0]!, text: '' },
    { ...questions.questions[1]!, choices: ['May', 'May '] },
  ];
  const sent = { title: '', questions: wrong, requestId: 'q1' };
  expect(await fieldsIn(`POST ${base}/questionnaire`, sent)).toEqual([
    422,
    'title',
    'questions',
    'questions',
  ]);
});

test('The job portal shows the company’s open jobs at its own URL', async () => {
  const portal: JobPortal = await read(`GET ${base}/jobPortal`);
  const save = (more: Partial<JobPortal>) =>
    [`PUT ${base}/jobPortal`, { ...portal, ...more }] as const;
  expect(
    await fieldsIn(
      ...save({ companyName: '', urlName: 'Bäckerei/..', color: 'red;background:url(x)' }),
    ),
  ).toEqual([...[422, 'companyName', 'urlName', 'color']]);
  expect(await fieldsIn(...save({ urlName: 'larkspur-markets' }))).toEqual([422, 'urlName']);

  const saved: JobPortal = await read(
    ...save({ urlName: 'juniper', color: '#0a7d5b', description: 'Bread & more' }),
  );
  const page = await (await ask(`GET ${saved.url}`, undefined, 'employee')).text();
  expect(page.includes('#0a7d5b')).toBe(true);
  expect(page.includes('Bread &amp; more')).toBe(true);
  expect(page.includes('Pastry chef')).toBe(false);
  const [, opening] = /<a href="([^"]+)">Driver</.exec(page)!;
  expect(await (await ask(`GET ${opening}`)).text()).toContain('Do you have a driving license?');
  expect(await statusOf(`GET ${portal.url}`)).toBe(404);
});

test('Only PNG and JPEG files are accepted as images, and the job portal shows them at once', async () => {
  const send = (content: BlobPart, type = 'LOGO') =>
    ask(
      `POST ${base}/jobPortal/image/${type}`,
      formOf({ file: new File([content], 'logo.png', { type: 'image/png' }) }),
    );
  const png = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 1]);
  expect((await send('<svg onload="alert(1)"/>')).status).toBe(422);
  expect((await send(new Uint8Array(5 * 1024 * 1024 + 1))).status).toBe(422);
  expect((await send(png, 'SCRIPT')).status).toBe(404);

  const { logo, url }: JobPortal = await (await send(png)).json();
  expect(await (await ask(`GET ${url}`)).text()).toContain(logo);
  const image = await ask(`GET ${logo}`);
  expect(image.headers.get('content-type')).toBe('image/png');
  expect(new Uint8Array(await image.arrayBuffer())).toEqual(png);
  const without: JobPortal = await read(`DELETE ${base}/jobPortal/image/LOGO`);
  expect(without.logo).toBeUndefined();
  expect(await statusOf(`GET ${logo}`)).toBe(404);
});

test('An offer can be answered only once, and not after it was withdrawn or has expired', async () => {
  const [, { applicationId }] = (await read(`GET ${base}/jobPosting/P10071-1/application`)) as [
    JobApplication,
    JobApplication,
  ];
  const offers = `${base}/application/${applicationId}/offer`;
  const today = sandbox.world.now().toISOString().slice(0, 10);
  const letter = { text: 'Bake with us.', startDate: `${yearOf(today) + 1}-02-01` };
  const send = async (requestId: string, more = {}): Promise<[Offer, string]> => {
    const offer = await read(`POST ${offers}`, { ...letter, ...more, requestId });
    return [offer, /\S+$/.exec(sandbox.world.outbox.at(-1)!.text!)![0]];
  };
  const answer = async (page: string, value: string) =>
    (await ask(`POST ${page}`, formOf({ answer: value }))).text();
  const states = async () => ((await read(`GET ${offers}`)) as Offer[]).map(({ state }) => state);

  const [first, firstPage] = await send('o1');
  expect((await send('o1'))[0].id).toBe(first.id);
  expect(await statusOf(`POST ${offers}/${first.id}/withdraw`)).toBe(200);
  expect(await answer(firstPage, 'ACCEPTED')).toContain('has been withdrawn');

  const [, latePage] = await send('o2', { answerBy: today });
  wait(2);
  expect(await answer(latePage, 'ACCEPTED')).toContain('This offer has expired.');
  const wrong = {
    text: '',
    startDate: today,
    answerBy: today,
    salary: { minimumPay: '9', maximumPay: '8', payPeriod: 'HOUR' },
  };
  expect(await fieldsIn(`POST ${offers}`, { ...wrong, requestId: 'o3' })).toEqual([
    422,
    'text',
    'salary',
    'startDate',
    'answerBy',
  ]);

  const [, lastPage] = await send('o3');
  await answer(lastPage, 'ACCEPTED');
  expect(await answer(lastPage, 'DECLINED')).toContain('You have accepted this offer.');
  expect((await states()).toSorted()).toEqual(['ACCEPTED', 'SENT', 'WITHDRAWN']);
});

test.each([
  [
    'supervisor',
    'who is only asked about a candidate, reads no offers, nor how the company hires',
    403,
  ],
  [
    'advisor',
    'who edits jobs, reads offers, but sends none, nor shapes how the company hires',
    200,
  ],
])('Hiring permissions: %s, %s', async (username, _, reads) => {
  const [, { applicationId }] = (await read(`GET ${base}/jobPosting/P10071-1/application`)) as [
    JobApplication,
    JobApplication,
  ];
  const offers = `application/${applicationId}/offer`;
  const asked = [
    ['POST', 'hiringPipelineTemplate', { ...draft, requestId: 't' }],
    ['GET', 'questionnaire/Q1'],
    ['GET', 'jobPortal'],
    ['POST', offers, { text: 'Bake with us.', startDate: '2030-01-01', requestId: 'o' }],
  ] as const;
  for (const [method, address, sent] of asked)
    expect(await statusOf(`${method} ${base}/${address}`, sent, username)).toBe(403);
  expect(await statusOf(`GET ${base}/${offers}`, undefined, username)).toBe(reads);
});
