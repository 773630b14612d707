import { expect, test, vi } from 'vitest';
import {
  type Answers,
  controlTypes,
  type Filing,
  type FilingAnswers,
  type FilingAttachments,
  type FilingRecord,
  type Form8955,
  type FormPage,
  type FormSection,
  filingRels,
  filingsRel,
  groupingTypes,
  pooledReportRel,
  type Signatures,
  type SummaryType,
  submissionRefusals,
  type UpdateDocument,
} from '../../src/form5500/records';
import { bakeryName, sandboxClientFor } from '../for-tests';
import { employersIn } from '../plans';
import { filingsOf } from './filing';
import { findingsIn, rules } from './findings';
import { allPages, allQuestions, questionsByKey } from './questionnaire';

const caterer = 'Finch Street Catering';
const mill = 'Finch Hollow Mill';

const noChanges: UpdateDocument = { standardUpdates: {}, multRowUpdates: {}, multRowDeletes: {} };
const byIds = (answers: Answers): Answers =>
  Object.fromEntries(
    Object.entries(answers).map(([key, value]) => [
      questionsByKey[key]!.question.questionId,
      value,
    ]),
  );
const standard = (answers: Answers, schedANumber?: string): UpdateDocument => ({
  ...noChanges,
  standardUpdates: byIds(answers),
  ...(schedANumber && { schedANumber }),
});
const row = (name: string, answers: Answers): UpdateDocument => ({
  ...noChanges,
  multRowUpdates: {
    [questionsByKey[Object.keys(answers)[0]!]!.question.multRowKey!]: { [name]: byIds(answers) },
  },
});

/** Opens a return. By default, it is the bakery's, and its plan year has just ended. */
async function open({
  username = 'admin',
  companyName = bakeryName,
  isLastYear = false,
  now = '2027-01-04T10:00:00-05:00',
} = {}) {
  const visitor = sandboxClientFor(username);
  visitor.sandbox.world.setClock(new Date(now));
  const { findCompany, follow, read } = visitor;
  const company = await findCompany(companyName);
  const filings = () => read<Filing[]>(company, filingsRel);
  const [latest, previous] = await filings();
  const filing = (isLastYear ? previous : latest)!;
  const readForm = <T>(suffix?: string) => read<T>(filing, filingRels.form, suffix);
  const send = (suffix: string, sent: object) => follow(filing, filingRels.save, suffix, sent);
  const save = (update: UpdateDocument) =>
    read<FilingAnswers>(filing, filingRels.save, '/answers', update);
  const submit = async (signatures: Partial<Signatures>) => {
    const response = await follow(filing, filingRels.submit, '', signatures);
    const { content, errors } = await response.json();
    return content ?? errors[0].code;
  };
  return { ...visitor, filings, filing, look: readForm, send, save, submit };
}
const codesOf = ({ findings }: FilingAnswers) => findings.map(({ errorCode }) => errorCode);
const auditorsReport = (name = 'report.pdf') => {
  const form = new FormData();
  form.append('file', new File(['%PDF-1.7'], name));
  form.append('attachmentTypeCodes', 'AO');
  return form;
};

test('The questionnaire covers every kind of question, and refers only to questions that exist', () => {
  const sections = allPages.flatMap((page) => page.sections);
  const uniqueSorted = (names: readonly (string | undefined)[]) => [...new Set(names)].sort();
  const typesIn = (names: readonly string[]) =>
    uniqueSorted(names.map((name) => name.replace(/_\d+$/, '')));
  const kinds = {
    GENERIC_SECTION: 0,
    BOLD_HEADER_SECTION: 0,
    MULTI_ROW_SECTION: 0,
  } satisfies Record<FormSection['componentType'], 0>;
  const summaries = {
    NORMAL: 0,
    NO_EDIT: 0,
    NOT_APPLICABLE: 0,
    NOT_APPLICABLE_NO_EDIT: 0,
  } satisfies Record<SummaryType, 0>;

  expect(allPages.map(({ pageId }) => pageId)).toEqual([3, 2, 1, 0, -1, -2]);
  expect(typesIn(allQuestions.map(({ question }) => question.controlType))).toEqual(
    uniqueSorted(Object.values(controlTypes)),
  );
  expect(typesIn(allQuestions.map(({ grouping }) => grouping.componentType))).toEqual(
    uniqueSorted(Object.values(groupingTypes)),
  );
  expect(uniqueSorted(sections.map(({ componentType }) => componentType))).toEqual(
    uniqueSorted(Object.keys(kinds)),
  );
  expect(uniqueSorted(sections.map(({ summaryType }) => summaryType))).toEqual(
    uniqueSorted(Object.keys(summaries)),
  );
  expect(
    uniqueSorted(sections.flatMap(({ action = [] }) => action.map(({ type }) => type))),
  ).toEqual(['PLAN_TRANSFER', 'SAME_AS_SPONSOR']);
  expect(
    Math.max(
      ...sections.map(({ groupings }) => groupings.flatMap(({ questions }) => questions).length),
    ),
  ).toBe(300);

  const referencedKeys = allQuestions.flatMap(
    ({ section, question: { hideExpression, calcExpression, zipExtName } }) => [
      ...(hideExpression?.split(':').slice(1) ?? []),
      ...(calcExpression?.slice(5).match(/\w+/g) ?? []),
      ...(zipExtName ? [zipExtName] : []),
      ...(section.action ?? []).flatMap(({ anchor }) => anchor),
    ],
  );
  expect(referencedKeys.filter((key) => !questionsByKey[key])).toEqual([]);
  expect(Object.keys(questionsByKey)).toHaveLength(allQuestions.length);
});

test('Each rule reports a wrong answer until it is corrected', async () => {
  const { save, look, filing } = await open();
  const year = filing.filingYear;
  const cases: Record<
    string,
    [wrongAnswer: UpdateDocument, rightAnswer: UpdateDocument, code?: string]
  > = {
    'M-12': [standard({ PLAN_CHANGED: 'Y' }), standard({ FORMER_PLAN_NAME: 'Bakers’ Savings' })],
    'U-13003': [standard({ SPONSOR_EIN: '31-44' }), standard({ SPONSOR_EIN: '31-4471003' })],
    'U-12003': [
      standard({ PLAN_EFFECTIVE_DATE: 'in 2012' }),
      standard({ PLAN_EFFECTIVE_DATE: '2012-02-01' }),
    ],
    'U-15001': [standard({ PEOPLE_BEGIN: 'many' }), standard({ PEOPLE_BEGIN: '1,020' })],
    'P-110': [
      standard({ PLAN_YEAR_BEGIN: `${year - 1}-01-01` }),
      standard({ PLAN_YEAR_BEGIN: `${year}-01-01` }),
    ],
    'P-150': [standard({ PEOPLE_WITH_ACCOUNT: '90' }), standard({ PEOPLE_HEIRS: '80' })],
    'A-200': [
      standard({ CONTRACT_END: `${year + 1}-01-31` }, '1'),
      standard({ CONTRACT_END: `${year}-11-30` }, '1'),
      'A-200:1',
    ],
    'C-310': [
      row('new1', { PROVIDER_NAME: 'Ada Holt', PROVIDER_PAID: '5,000' }),
      row('new1', { PROVIDER_EIN: '31-5550199' }),
      'C-310:new1',
    ],
    'F-410': [standard({ HOLDING_7_VALUE: '1' }), standard({ HOLDING_7_VALUE: null })],
    'F-430': [standard({ FEES_PAID: '90000' }), standard({ FEES_PAID: '12' })],
    'R-500': [standard({ FINAL_RETURN: 'Y' }), standard({ FINAL_RETURN: 'N' })],
    'Q-600': [standard({ BOND: 'N' }), standard({ BOND: 'Y' })],
  };
  // Other tests cover these two rules.
  expect(Object.keys(cases)).toEqual(
    expect.arrayContaining(
      rules.map(({ code }) => code).filter((code) => !['F-400', 'Q-610'].includes(code)),
    ),
  );
  const initialAnswers = await look<FilingAnswers>('/answers');
  const initialValue =
    initialAnswers.standard[questionsByKey['HOLDING_7_VALUE']!.question.questionId]!;
  cases['F-410']![1] = standard({ HOLDING_7_VALUE: initialValue });
  for (const [rule, [wrongAnswer, rightAnswer, code = rule]] of Object.entries(cases)) {
    expect(codesOf(await save(wrongAnswer)), rule).toContain(code);
    expect(codesOf(await save(rightAnswer)), rule).not.toContain(code);
  }
});

test('A return lists its open findings, and each page shows its progress', async () => {
  const { save, look, send, filings } = await open();
  const initialAnswers = await look<FilingAnswers>('/answers');
  const stateOf = ({ status }: FilingAnswers) =>
    Object.fromEntries(
      Object.entries(status.content.status).map(([key, one]) => [key, one.status]),
    );
  expect(codesOf(initialAnswers)).toEqual(['M-13', 'M-53', 'A-200:2', 'C-310:2', 'F-400', 'Q-610']);
  expect(stateOf(initialAnswers)).toEqual({
    PLAN_INFORMATION: 'ACTION_REQUIRED',
    FINANCES: 'ACTION_REQUIRED',
    COMPLIANCE: 'ACTION_REQUIRED',
    SCHEDULE_A: 'IN_PROGRESS',
    SCHEDULE_C: 'IN_PROGRESS',
    BENEFITS: 'NOT_STARTED',
  });
  await save(standard({ BUSINESS_CODE: '311811', COVERS_ALL: 'Y', CORRECTIONS_PAID: '180' }));
  expect((await filings())[0]!.status).toBe('IN_PROGRESS');
  expect((await send('/attachments', auditorsReport())).status).toBe(200);
  const completedAnswers = await look<FilingAnswers>('/answers');
  expect(codesOf(completedAnswers)).toEqual(['A-200:2', 'C-310:2']);
  expect(stateOf(completedAnswers)).toMatchObject({
    PLAN_INFORMATION: 'COMPLETE',
    BENEFITS: 'COMPLETE',
    SCHEDULE_C: 'IN_PROGRESS',
  });
  expect((await filings())[0]!.status).toBe('READY_TO_SIGN');

  const dismissed = await (await send('/warnings', { errorCodes: ['C-310:2', 'M-13'] })).json();
  expect(dismissed.content.findings[1]).toMatchObject({
    errorCode: 'C-310:2',
    warningCleared: true,
  });
  const answersAfterChange = await save(standard({ BUSINESS_CODE: null }));
  expect(
    answersAfterChange.findings.map(({ errorCode, warningCleared }) => [errorCode, warningCleared]),
  ).toEqual([
    ['M-13', undefined],
    ['A-200:2', undefined],
    ['C-310:2', true],
  ]);
});

test('Questions that another answer hides don’t have to be answered', async () => {
  const { save } = await open();
  const codes = codesOf(
    await save(
      standard({
        ADMIN_SAME_AS_SPONSOR: 'N',
        ADMIN_NAME: null,
        PLAN_TRANSFER: 'Y',
        EXTENSION: 'SPECIAL',
      }),
    ),
  );
  expect(codes).toEqual(expect.arrayContaining(['M-11', 'M-14', 'M-52']));
  const codesAfterChange = codesOf(
    await save(
      standard({
        ADMIN_SAME_AS_SPONSOR: 'Y',
        ADMIN_NAME: 'SAME',
        PLAN_TRANSFER: 'N',
        EXTENSION: 'NONE',
      }),
    ),
  );
  expect(codesAfterChange.filter((code) => ['M-11', 'M-14', 'M-52'].includes(code))).toEqual([]);
});

test('Answers saved twice are stored once, rows keep their ids, and deleted rows are gone', async () => {
  const { save, look, send } = await open();
  const update: UpdateDocument = {
    standardUpdates: byIds({
      SPONSOR_TRADE_NAME: ' Finch’s ',
      SPONSOR_ZIP_EXT: '1204',
      PLAN_CHANGED: null,
    }),
    multRowUpdates: {
      SERVICE_PROVIDERS: { new17: byIds({ PROVIDER_NAME: 'Ada Holt' }) },
      PENSION_CODES: { new18: byIds({ BENEFIT_CODE_P: '2T' }) },
    },
    multRowDeletes: { SERVICE_PROVIDERS: ['2'], PENSION_CODES: ['3', 'gone'] },
  };
  const savedAnswers = await save(update);
  expect(await save(update)).toEqual(savedAnswers);
  expect(await look('/answers')).toEqual(savedAnswers);
  expect(Object.keys(savedAnswers.rows['SERVICE_PROVIDERS']!)).toEqual(['1', 'new17']);
  expect(Object.keys(savedAnswers.rows['PENSION_CODES']!)).toEqual(['1', '2', '4', '5', 'new18']);
  const idOf = (key: string) => questionsByKey[key]!.question.questionId;
  expect(savedAnswers.standard).toMatchObject({
    [idOf('SPONSOR_TRADE_NAME')]: 'Finch’s',
    [idOf('SPONSOR_ZIP_EXT')]: '1204',
  });
  expect(savedAnswers.standard).not.toHaveProperty(idOf('PLAN_CHANGED'));

  const agent = { ...row('new1', { AGENT_NAME: 'Max Orr' }), schedANumber: '2' };
  const { scheduleA } = await save(agent);
  const agentsOf = (carrier: string) => Object.keys(scheduleA[carrier]!.rows['CARRIER_AGENTS']!);
  expect(agentsOf('1')).toEqual(['1']);
  expect(agentsOf('2')).toEqual(['new1']);

  for (const wrong of [
    standard({ NET_ASSETS_END: '5' }),
    standard({ CARRIER_NAME: 'Nobody' }),
    standard({ PLAN_NAME: 'Nobody' }, '1'),
    standard({ CARRIER_NAME: 'Nobody' }, '9'),
    { ...noChanges, standardUpdates: { constructor: 'x' } },
    { ...noChanges, standardUpdates: byIds({ PROVIDER_NAME: 'Nobody', PLAN_NAME: 'Nobody' }) },
  ])
    expect((await send('/answers', wrong)).status).toBe(400);
  expect((await look<FilingAnswers>('/answers')).standard).toEqual(savedAnswers.standard);
});

const admin = { name: 'Nora Okafor', id: 'NOKAFOR1', pin: '4417' };
const sponsor = { name: 'Cole Bennett', id: 'CBENNET2', pin: '9032' };

test('A return can be signed only without open findings and with the right PINs', async () => {
  const { save, send, submit, follow, filing, filings } = await open();
  expect(await submit({ requestId: 'one', admin })).toBe(submissionRefusals.findings);
  await save(standard({ BUSINESS_CODE: '311811', COVERS_ALL: 'Y', CORRECTIONS_PAID: '180' }));
  const explained: FilingAttachments = (
    await (await send('/attachments/missing', { reason: 2 })).json()
  ).content;
  expect(explained.missingReason).toBe(2);

  for (const wrong of [
    { admin: { ...admin, pin: sponsor.pin } },
    { admin, sponsor: { ...sponsor, pin: '' } },
    { admin: { ...admin, name: ' ' } },
    {},
  ])
    expect(await submit({ requestId: 'one', ...wrong })).toBe(submissionRefusals.credentials);
  const submission = await submit({ requestId: 'one', admin, sponsor });
  expect(submission).toEqual({
    id: expect.any(String),
    submissionDate: expect.stringMatching(/^\d{4}-\d\d-\d\dT/),
  });
  expect(await submit({ requestId: 'one', admin, sponsor })).toEqual(submission);

  const [filedReturn] = await filings();
  expect(filedReturn).toMatchObject({ status: 'FILED', submissionId: submission.id });
  expect(filedReturn!.links!.map(({ rel }) => rel)).toEqual([
    filingRels.form,
    filingRels.report,
    filingRels.form8955,
  ]);
  const report = await follow(filing, filingRels.report, `/${filing.filingYear}`);
  expect(report.headers.get('content-type')).toBe('application/pdf');
  const text = await report.text();
  expect(text.slice(0, 5)).toBe('%PDF-');
});

test('A return can be signed only after its year has ended, and then has the final figures', async () => {
  const { sandbox, save, look, send, submit, filings } = await open({
    now: '2026-12-29T10:00:00-05:00',
  });
  const allMissingAnswers = standard({
    BUSINESS_CODE: '311811',
    COVERS_ALL: 'Y',
    CORRECTIONS_PAID: '180',
  });
  const messages = (await save(allMissingAnswers)).findings.map(({ message }) => message);
  expect(messages).toContainEqual(
    expect.stringMatching(/ends on December 31, 2026.*from January 1, 2027/),
  );
  await send('/attachments/missing', { reason: 2 });
  expect(await submit({ requestId: 'one', admin })).toEqual(submissionRefusals.findings);
  expect((await filings())[0]!.status).toBe('IN_PROGRESS');
  const fundsAtYearEnd = async () =>
    (await look<FilingAnswers>('/answers')).standard[
      questionsByKey['FUNDS_END']!.question.questionId
    ];
  const earlyFigure = await fundsAtYearEnd();

  sandbox.world.setClock('2027-01-01T10:00:00-05:00');
  expect(await fundsAtYearEnd()).not.toBe(earlyFigure);
  expect(await submit({ requestId: 'one', admin })).toHaveProperty('submissionDate');
});

test('Staff and users with read-only access can’t change a return, and others can’t open it', async () => {
  const { filing } = await open();
  const address = new URL(filing.links!.find(({ rel }) => rel === filingRels.save)!.href).pathname;
  for (const username of ['bookkeeper', 'advisor', 'staff']) {
    const { filing, ask } = await open({ username });
    expect(filing.links!.map(({ rel }) => rel)).toEqual([
      filingRels.form,
      filingRels.report,
      filingRels.form8955,
    ]);
    for (const suffix of ['answers', 'validation', 'warnings', 'attachments/missing', 'submission'])
      expect((await ask(`POST ${address}/${suffix}`, {})).status, `${username} ${suffix}`).toBe(
        403,
      );
    expect((await ask(`PATCH ${address}/form8955`, {})).status).toBe(403);
  }
  for (const username of ['limited', 'group', 'employee'])
    expect((await sandboxClientFor(username).ask(`GET ${address}/answers`)).status).toBe(403);
});

test('Users without the right to see pay can read a return only after it is filed', async () => {
  const { filings } = await open({ companyName: caterer });
  const paths = (await filings()).flatMap(({ links, filingYear }) => {
    const pathOf = (rel: string) => new URL(links!.find((one) => one.rel === rel)!.href).pathname;
    return [
      `${pathOf(filingRels.form)}/answers`,
      `${pathOf(filingRels.report)}/${filingYear}`,
      pathOf(filingRels.form8955),
    ];
  });
  const { ask } = await open({ username: 'advisor', companyName: caterer });
  const statuses = await Promise.all(paths.map(async (path) => (await ask(`GET ${path}`)).status));
  expect(statuses).toEqual([403, 403, 200, 200, 200, 200]);
});

test('Each company files its own return, and its first answers determine the form', async () => {
  const { filing, look, send } = await open({ companyName: caterer });
  expect(filing.formType).toBe('LONG_FORM');
  expect(filing.planConversionDate).toEqual(`${filing.filingYear}-04-01`);
  const { inputConfig = [] } = await look<FilingRecord>();
  const answers = Object.fromEntries(
    inputConfig.map(({ name, options }) => [
      name,
      options.find(({ isCorrect }) => isCorrect)!.label,
    ]),
  );
  expect((await send('/prerequisites', { ...answers, isSmallPlan: '' })).status).toBe(422);
  const { content } = await (
    await send('/prerequisites', { ...answers, hasInsurance: 'No' })
  ).json();
  expect(content).toEqual({
    metadata: {
      ffhId: filing.ffhId,
      filingYear: filing.filingYear,
      formType: 'SHORT_FORM',
      assetSchedule: 'I',
    },
  });
  const keys = (await look<FormPage[]>('/pages')).map(({ displayKey }) => displayKey);
  expect(keys).toEqual(['PLAN_INFORMATION', 'FINANCES', 'BENEFITS', 'COMPLIANCE']);
  expect(Object.keys((await look<FilingAnswers>('/answers')).status.content.status)).toEqual(keys);

  const kinds = async (username: string, companyName: string) => {
    const filings = await (await open({ username, companyName })).filings();
    return filings.map(({ formType, status }) => [formType, status]);
  };
  expect(await kinds('admin', mill)).toEqual([
    ['SHORT_FORM', 'NOT_STARTED'],
    ['SHORT_FORM', 'REJECTED'],
  ]);
  expect(await kinds('group', 'Larkspur Markets')).toEqual([
    ['EZ', 'NOT_STARTED'],
    ['EZ', 'FILED'],
  ]);
});

test('Last year’s return is shown as filed, without findings', async () => {
  const { look, filing, sandbox } = await open({ isLastYear: true });
  const { findings, status } = await look<FilingAnswers>('/answers');
  expect(filing.status).toBe('FILED');
  expect(findings).toEqual([]);
  expect(new Set(Object.values(status.content.status).map((page) => page.status))).toEqual(
    new Set(['CONFIRMED']),
  );
  const own = filingsOf(sandbox.world, employersIn(sandbox.world)[0]!)[1];
  expect(
    findingsIn(own!.answers, own!.pages, { filingYear: own!.year, hasAuditorsReport: true }),
  ).toEqual([]);
});

test('Attachments can be added and removed, and a file with a virus is refused', async () => {
  const { look, send } = await open();
  const attachmentsAfterUpload: FilingAttachments = (
    await (await send('/attachments', auditorsReport())).json()
  ).content;
  expect(attachmentsAfterUpload.attachments).toEqual([
    { id: expect.any(String), fileName: 'report.pdf', attachmentTypeCodes: ['AO'] },
  ]);
  expect(
    (await send('/attachments', auditorsReport('infected.pdf'))).headers.get('x-virus-id'),
  ).toBeTruthy();
  const unknown = auditorsReport();
  unknown.append('attachmentTypeCodes', 'XX');
  expect((await send('/attachments', unknown)).status).toBe(422);
  for (let times = 0; times < 2; times += 1)
    expect(
      (await send(`/attachments/${attachmentsAfterUpload.attachments[0]!.id}/removal`, {})).status,
    ).toBe(200);
  expect((await look<FilingAttachments>('/attachments')).attachments).toEqual([]);
});

test('Checking a return takes two seconds', async () => {
  const { look, send } = await open();
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  let answered: Response | undefined;
  const checking = send('/validation', {}).then((response) => (answered = response));
  await vi.advanceTimersByTimeAsync(1900);
  expect(answered).toBeUndefined();
  await vi.advanceTimersByTimeAsync(200);
  expect((await (await checking).json()).content).toEqual(await look('/answers'));
});

test('Former employees with a right to a pension are reported, with their tax IDs hidden', async () => {
  const { follow, read, filing } = await open();
  const form = () => read<Form8955>(filing, filingRels.form8955);
  const save = (change: object) => follow(filing, filingRels.saveForm8955, '', change, 'PATCH');
  const { people, fields } = await form();
  expect(fields.sponsorName).toEqual(bakeryName);
  expect(people.map(({ name, ssn }) => [name, ssn])).toEqual([
    ['Pavel Novák', expect.stringMatching(/^\*{3}-/)],
  ]);

  const change = {
    fields: { extension: 'SPECIAL', specialExtension: 'Flood' },
    people: [
      { ...people[0], entryCode: 'A', vestedAmount: 310.5 },
      { id: 'new1', name: 'Wanda Petrov', ssn: '987-65-8104', entryCode: 'A', vestedAmount: 12.5 },
    ],
  };
  for (let times = 0; times < 2; times += 1) expect((await save(change)).status).toBe(200);
  const savedForm = await form();
  expect(savedForm).toMatchObject({
    status: 'IN_PROGRESS',
    fields: { ...fields, ...change.fields },
  });
  expect(savedForm.people.map(({ ssn, entryCode }) => [ssn, entryCode])).toEqual([
    [people[0]!.ssn, 'A'],
    ['***-**-8104', 'A'],
  ]);
  for (const wrong of [
    { fields: { planNumber: 'x' } },
    { fields: { color: 'red' } },
    { people: [{ id: 'new1', entryCode: 'Z' }] },
  ])
    expect((await save(wrong)).status).toBe(422);
  expect(await form()).toEqual(savedForm);
  const text = await (await follow(filing, filingRels.form8955, '/report')).text();
  expect(text.slice(0, 5)).toBe('%PDF-');
});

test('A pooled plan has one return for all of its employers', async () => {
  const { plans, follow } = sandboxClientFor('group');
  const [company] = (await plans()).plansList!.find(
    ({ isPooledEmployerPlan }) => isPooledEmployerPlan,
  )!.companies;
  expect(company!.links!.some(({ rel }) => rel === filingsRel)).toBe(false);
  const report = await follow(company!, pooledReportRel);
  expect(report.headers.get('content-type')).toBe('application/pdf');
});
