import { provide } from '@vandrel/framework/injector';
import { ToastFactory } from '@vandrel/framework/toasts';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, onTestFinished, test, vi } from 'vitest';
import { loadPlans } from '../shared/client';
import { FilingSubmissions } from './filing/submissions';
import { Form5500Loader } from './opening';
import { isLeftOut, isNotApplicable } from './shown';
import type { Form5500 } from './wizard';

/** Opens the bakery's return for a user, on the page with this section. */
async function open(username = 'admin', pageName = 'Plan information') {
  const sandbox = signInToSandbox(username);
  vi.stubGlobal('location', new URL('https://portal.example/'));
  const toasts: string[] = [];
  provide(ToastFactory, { showSimpleToast: async (text: string) => toasts.push(text) } as never);
  provide(FilingSubmissions, new FilingSubmissions());
  const { plansList } = await loadPlans({ company: undefined });
  /** Opens the return once more, as a colleague or after a reload. */
  const openAgain = async () => {
    const opening = new Form5500Loader(plansList[0]!.companies[0]!, undefined);
    onTestFinished(opening.connect());
    await expect.poll(() => opening.load.state).toBe('loaded');
    return opening.load.value!.form!;
  };
  const form = await openAgain();
  await form.openPage(form.pages.find(({ displayName }) => displayName === pageName)!.pageId);
  /**
   * Loses the response to the next save. The first request only loads the saved answers, so the
   * second and third ones fail.
   */
  const loseNextSave = () => {
    let requests = 0;
    sandbox.alter('/answers', () => {
      requests += 1;
      if (requests === 2 || requests === 3) throw new TypeError('Failed to fetch');
    });
  };
  return { ...sandbox, form, openAgain, toasts, loseNextSave };
}
const sectionOf = (form: Form5500, name: string) =>
  form.page!.sections.find(({ displayName }) => displayName === name)!;
const edit = (form: Form5500, name: string) =>
  form.openSection(`${sectionOf(form, name).sectionId}`);
const questionOf = (form: Form5500, key: string) => form.questionnaire.find(key)!;
const answerOf = (form: Form5500, key: string) => form.sheet.answerOf(questionOf(form, key), {});
/** Changes an answer in the section that is being edited. */
const enter = (form: Form5500, key: string, value: string) =>
  form.answer(questionOf(form, key), {}, value);

/** The rows with the codes that describe the bakery's plan. */
const codesOfPlan = (form: Form5500) => {
  const [codes] = form.questionnaire.repeatsIn(sectionOf(form, 'What the plan is like'));
  return codes!;
};

test('A warning is dismissed despite a lost response, but stays if the service didn’t get the request', async () => {
  const { form, conditions, loseNextAnswer } = await open('admin', 'Schedule A');
  const warnings = () =>
    form.findings.filter(
      ({ severity, pageIds }) => severity === 'warning' && pageIds?.includes(form.pageId!),
    );
  const [warning] = warnings();
  conditions.add({ address: '/warnings', status: 504, times: 1 });
  await form.dismissWarnings([warning!]);
  expect(warnings()).toHaveLength(1);
  expect(form.error).toBeDefined();
  loseNextAnswer('/warnings', 504);
  await form.dismissWarnings([warning!]);
  expect(warnings()).toHaveLength(0);
  expect(form.error).toBeUndefined();
});

test('A failed save keeps all changes to a section, and canceling discards them', async () => {
  const { form, openAgain, conditions, loseNextSave } = await open();
  edit(form, 'What the plan is like');
  const codes = codesOfPlan(form);
  const [, secondRow] = form.sheet.rowsOf(codes, {});
  form.sheet.removeRows(codes, {}, [secondRow!]);
  const addedRow = form.sheet.addRow(codes, {});
  form.answer(codes.questions[0]!, { row: addedRow }, '2F');
  const changedRows = form.sheet.rowsOf(codes, {});

  conditions.add({ address: '/answers', status: 500, times: 1 });
  expect(await form.save()).toBe(false);
  expect(form.error).toBeDefined();
  expect(form.isSavePending).toBe(false);
  expect(form.sheet.rowsOf(codes, {})).toEqual(changedRows);
  // The row was saved, but the response was lost. After the retry, there is still only one row.
  loseNextSave();
  expect(await form.save()).toBe(false);
  expect(await form.save()).toBe(true);
  expect(form.editId).toBeUndefined();
  expect(form.error).toBeUndefined();
  expect(form.isDirty()).toBe(false);
  const saved = await openAgain();
  expect([...saved.sheet.rowsOf(codes, {})].sort()).toEqual([...changedRows].sort());

  edit(form, 'What the plan is like');
  form.sheet.removeRows(codes, {}, changedRows);
  loseNextSave();
  await form.save();
  // The answer was saved, even if the user cancels now.
  await form.cancel();
  const savedAgain = await openAgain();
  expect(form.sheet.rowsOf(codes, {})).toEqual(savedAgain.sheet.rowsOf(codes, {}));
});

test('After a lost response, changes and removals that reached the service count as saved', async () => {
  const { form, conditions } = await open('admin', 'Schedule C');
  const section = sectionOf(form, 'Service providers');
  const repeat = form.questionnaire.repeatOf(section)!;
  const [firstRow, ...otherRows] = form.sheet.rowsOf(repeat, {});
  const [row] = otherRows;
  const [name] = repeat.questions;
  // Changes by colleagues are loaded before a change is saved.
  const loseAnswerToChange = () =>
    conditions.add({ address: '/answers', method: 'POST', status: 504, isDone: true, times: 1 });
  form.openSection(`${section.sectionId}.${row}`);
  form.answer(name!, { row }, 'Harbor Advisors');
  loseAnswerToChange();
  expect(await form.save()).toBe(true);
  expect(form.editId).toBeUndefined();
  expect(form.error).toBeUndefined();
  expect(form.isDirty()).toBe(false);
  expect(form.sheet.answerOf(name!, { row })).toBe('Harbor Advisors');

  loseAnswerToChange();
  expect(await form.removeRows(section, repeat, [firstRow!])).toBe(true);
  expect(form.error).toBeUndefined();
  expect(form.sheet.rowsOf(repeat, {})).toEqual(otherRows);
});

test('If only some answers are accepted, the others stay in the open form and the reason is shown', async () => {
  const { form, alter } = await open();
  const { questionId } = questionOf(form, 'SPONSOR_TRADE_NAME');
  const errors = [{ code: 'X', description: 'No such name is registered.' }];
  alter('/answers', (answer) => {
    delete (answer.content ?? answer).standard[questionId];
    answer.errors = errors;
  });
  edit(form, 'Plan sponsor');
  enter(form, 'SPONSOR_TRADE_NAME', 'Finch');
  enter(form, 'BUSINESS_CODE', '311811');
  expect(await form.save()).toBe(false);
  expect(form.error).toMatchObject({
    messageGroup: { messages: [{ text: 'No such name is registered.' }] },
  });
  expect(form.editId).toEqual(expect.any(String));
  expect(answerOf(form, 'SPONSOR_TRADE_NAME')).toBe('Finch');
  expect(form.isDirty()).toBe(true);

  errors.pop();
  expect(await form.save()).toBe(true);
  expect(form.error).toBeUndefined();
  expect(form.editId).toBeUndefined();
  edit(form, 'Plan sponsor');
  await form.cancel();
  expect(answerOf(form, 'BUSINESS_CODE')).toBe('311811');
});

test('Values from another system are kept while other answers in their section are changed', async () => {
  const { form: firstForm, openAgain, alter, bodiesSentTo } = await open();
  const idOf = (key: string) => questionOf(firstForm, key).questionId;
  const oddAnswers = {
    [idOf('SPONSOR_STATE')]: 'Ohio',
    [idOf('SPONSOR_ZIP')]: '44107-12',
    [idOf('BUSINESS_CODE')]: 311811,
  };
  alter('/answers', (answer) => Object.assign((answer.content ?? answer).standard, oddAnswers));
  const form = await openAgain();
  await form.openPage(firstForm.pageId);
  edit(form, 'Plan sponsor');
  enter(form, 'SPONSOR_TRADE_NAME', 'Finch');
  expect(form.firstFault).toBeUndefined();
  expect(await form.save()).toBe(true);
  expect(bodiesSentTo('/answers').at(-1).standardUpdates).toMatchObject({
    ...oddAnswers,
    [idOf('BUSINESS_CODE')]: '311811',
    [idOf('SPONSOR_TRADE_NAME')]: 'Finch',
  });
  edit(form, 'Plan sponsor');
  enter(form, 'SPONSOR_STATE', 'Ohi');
  expect(form.firstFault).toBe('SPONSOR_STATE');
});

test('A colleague’s changes to the same section are kept', async () => {
  const { form, openAgain } = await open();
  const colleague = await openAgain();
  await colleague.openPage(form.pageId);
  edit(form, 'Plan');
  edit(colleague, 'Plan');
  enter(form, 'PLAN_NAME', 'Finch');
  enter(colleague, 'PLAN_NUMBER', '002');
  expect(await colleague.save()).toBe(true);
  expect(await form.save()).toBe(true);
  expect(answerOf(form, 'PLAN_NAME')).toBe('Finch');
  expect(answerOf(form, 'PLAN_NUMBER')).toBe('002');

  const list = codesOfPlan(form);
  const [code] = list.questions;
  const codesIn = ({ sheet }: Form5500) =>
    sheet.rowsOf(list, {}).map((row) => sheet.answerOf(code!, { row }));
  const replaceCode = (by: Form5500, oldCode: string, newCode: string) => {
    edit(by, 'What the plan is like');
    const oldRow = by.sheet.rowsOf(list, {})[codesIn(by).indexOf(oldCode)];
    by.sheet.removeRows(list, {}, [oldRow!]);
    by.answer(code!, { row: by.sheet.addRow(list, {}) }, newCode);
  };
  expect(codesIn(form).sort()).toEqual(['2E', '2G', '2J', '2K', '3D']);
  await colleague.openPage();
  replaceCode(form, '2G', '2F');
  replaceCode(colleague, '2J', '2T');
  expect(await colleague.save()).toBe(true);
  expect(await form.save()).toBe(true);
  expect(codesIn(form).sort()).toEqual(['2E', '2F', '2K', '2T', '3D']);
});

test('Saving an entry that a colleague has removed restores all of it', async () => {
  const { form, openAgain } = await open('admin', 'Schedule C');
  const section = sectionOf(form, 'Service providers');
  const repeat = form.questionnaire.repeatOf(section)!;
  const [, row] = form.sheet.rowsOf(repeat, {});
  const answersInRow = () =>
    Object.fromEntries(
      repeat.questions.map((question) => [
        question.answerKey,
        form.sheet.answerOf(question, { row }),
      ]),
    );
  const answersBefore = answersInRow();
  form.openSection(`${section.sectionId}.${row}`);
  form.answer(questionOf(form, 'PROVIDER_EIN'), { row }, '31-5550188');
  const colleague = await openAgain();
  expect(await colleague.removeRows(section, repeat, [row!])).toBe(true);
  expect(await form.save()).toBe(true);
  expect(answersInRow()).toEqual({ ...answersBefore, PROVIDER_EIN: '31-5550188' });
});

test('A return that a colleague has filed can’t be changed any more, and a message says so', async () => {
  const { form, bodiesSentTo, alter } = await open();
  edit(form, 'Plan');
  enter(form, 'PLAN_NAME', 'Finch');
  alter('/filings', (answer) => {
    const { content = answer } = answer;
    if (Array.isArray(content)) Object.assign(content[0], { status: 'FILED', submissionId: '1' });
  });
  expect(await form.save()).toBe(false);
  expect(bodiesSentTo('/answers')).toEqual([]);
  expect(form.canSave).toBe(false);
  expect(form.canSubmit).toBe(false);
  expect(form.editId).toBeUndefined();
  expect(form.isDirty()).toBe(false);
  expect(form.error).toMatchObject({
    messageGroup: { messages: [{ text: 'form5500.filedMeanwhile' }] },
  });
});

test('Nothing is saved while it can’t be checked whether a colleague has filed the return', async () => {
  const { form, alter, bodiesSentTo } = await open();
  const warning = form.findings.find(({ severity }) => severity === 'warning');
  edit(form, 'Plan');
  enter(form, 'PLAN_NAME', 'Finch');
  let isListAway = true;
  alter('/filings', (answer) => {
    const { content = answer } = answer;
    if (isListAway && Array.isArray(content)) throw new TypeError('Failed to fetch');
  });
  expect(await form.save()).toBe(false);
  expect(form.error).toBeDefined();
  await form.dismissWarnings([warning!]);
  expect(form.error).toBeDefined();
  expect(bodiesSentTo('/answers')).toEqual([]);
  expect(bodiesSentTo('/warnings')).toEqual([]);
  isListAway = false;
  expect(await form.save()).toBe(true);
});

test('A row that can’t be removed comes back, and no row can be removed while another is being edited', async () => {
  const { form, conditions, bodiesSentTo, toasts } = await open('admin', 'Schedule C');
  const section = sectionOf(form, 'Service providers');
  const repeat = form.questionnaire.repeatOf(section)!;
  const removeRow = (row: string | undefined) => form.removeRows(section, repeat, [row!]);
  const rows = form.sheet.rowsOf(repeat, {});
  const [firstRow, secondRow] = rows;
  conditions.add({ address: '/answers', status: 500, times: 1 });
  expect(await removeRow(firstRow)).toBe(false);
  expect(form.sheet.rowsOf(repeat, {})).toEqual(rows);

  form.openSection(`${section.sectionId}.${firstRow}`);
  expect(await removeRow(firstRow)).toBe(false);
  expect(toasts).toEqual(['form5500.editInProgress']);
  await form.cancel();

  const removing = removeRow(firstRow);
  expect(await removeRow(secondRow)).toBe(false);
  expect(await removing).toBe(true);
  expect(form.sheet.rowsOf(repeat, {})).toEqual([secondRow]);
  expect(bodiesSentTo('/answers').at(-1)).toMatchObject({
    standardUpdates: {},
    multRowUpdates: {},
  });
});

test('A finding disappears when its answer is corrected, and comes back if the user cancels', async () => {
  const { form } = await open();
  const findings = () => form.findingsAbout(questionOf(form, 'BUSINESS_CODE'), {});
  expect(findings()).toHaveLength(1);
  edit(form, 'Plan sponsor');
  enter(form, 'BUSINESS_CODE', '3');
  expect(findings()).toHaveLength(0);
  await form.cancel();
  expect(findings()).toHaveLength(1);
  edit(form, 'Plan sponsor');
  enter(form, 'BUSINESS_CODE', '311800');
  await form.save();
  expect(findings()).toHaveLength(0);
  expect(answerOf(form, 'BUSINESS_CODE')).toBe('311800');
});

test('If the administrator is the sponsor, only SAME is saved and the other answers are emptied', async () => {
  const { form } = await open();
  const section = sectionOf(form, 'Plan administrator');
  const { anchor, target } = section.action!.find((one) => one.type === 'SAME_AS_SPONSOR')!;
  const others = form.questionnaire
    .questionsIn(section)
    .filter(({ answerKey }) => answerKey !== anchor);
  edit(form, 'Plan administrator');
  enter(form, anchor, 'N');
  expect(answerOf(form, target)).toBe('');
  expect(form.firstFault).toBeDefined();
  for (const { answerKey } of others) enter(form, answerKey, '4');
  // The question was never answered with "Y", so there is nothing to undo.
  enter(form, anchor, 'N');
  expect(answerOf(form, target)).toBe('4');
  enter(form, anchor, 'Y');
  const answered = others.filter(({ answerKey }) => answerOf(form, answerKey) !== '');
  expect(answered.map(({ answerKey }) => answerKey)).toEqual([target]);
  expect(answerOf(form, target)).toBe('SAME');
  expect(form.firstFault).toBeUndefined();
});

test('A contract without any value is left out, unless a value can be entered', async () => {
  const { form } = await open('admin', 'Schedule A');
  edit(form, 'Value of the contract');
  const place = form.answerPlaceOf(form.editedSection!);
  form.answer(questionOf(form, 'GENERAL_ACCOUNT'), place, '');
  form.answer(questionOf(form, 'SEPARATE_ACCOUNTS'), place, '');
  expect(await form.save()).toBe(true);
  const section = sectionOf(form, 'Value of the contract');
  expect(isNotApplicable(form, section)).toBe(true);
  expect(isLeftOut(form, section)).toBe(false);
  expect(isLeftOut(form, { ...section, summaryType: 'NOT_APPLICABLE_NO_EDIT' })).toBe(true);
});

test('Users without the right to save can’t change a return or have it checked', async () => {
  const { form, fetch } = await open('advisor');
  const requestsBefore = fetch.mock.calls.length;
  edit(form, 'Plan sponsor');
  enter(form, 'BUSINESS_CODE', '1');
  await form.validate();
  const section = form.questionnaire.pages
    .flatMap(({ sections }) => sections)
    .find(({ componentType }) => componentType === 'MULTI_ROW_SECTION')!;
  const repeat = form.questionnaire.repeatOf(section)!;
  const rows = form.sheet.rowsOf(repeat, form.answerPlaceOf(section));
  expect(await form.save()).toBe(false);
  expect(await form.removeRows(section, repeat, rows)).toBe(false);
  expect(form.editId).toBeUndefined();
  expect(form.isDirty()).toBe(false);
  expect(fetch.mock.calls.length).toBe(requestsBefore);
});

test('Late findings about earlier answers are ignored', async () => {
  const { form, holdNextAnswer } = await open();
  const sendHeldAnswer = holdNextAnswer('/validation');
  const checking = form.validate();
  edit(form, 'Plan sponsor');
  enter(form, 'BUSINESS_CODE', '311800');
  await form.save();
  sendHeldAnswer();
  await checking;
  expect(form.findingsAbout(questionOf(form, 'BUSINESS_CODE'), {})).toEqual([]);
  expect(form.isValidationPending).toBe(false);
});
