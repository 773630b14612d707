import { provide } from '@vandrel/framework/injector';
import { ToastFactory } from '@vandrel/framework/toasts';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, onTestFinished, test, vi } from 'vitest';
import { plansAt } from '../shared/client';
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
  const { plansList } = await plansAt({ company: undefined });
  const read = async () => {
    const opening = new Form5500Loader(plansList[0]!.companies[0]!, undefined);
    onTestFinished(opening.connect());
    await expect.poll(() => opening.load.state).toBe('loaded');
    return opening.load.value!.form!;
  };
  const form = await read();
  await form.openPage(form.pages.find(({ displayName }) => displayName === pageName)!.pageId);
  /**
   * Loses the response to the next save. The first request only loads the saved answers, so the
   * second and third ones fail.
   */
  const loseNextSave = () => {
    let answers = 0;
    sandbox.alter('/answers', () => {
      answers += 1;
      if (answers === 2 || answers === 3) throw new TypeError('Failed to fetch');
    });
  };
  return { ...sandbox, form, read, toasts, loseNextSave };
}
const sectionOf = (form: Form5500, name: string) =>
  form.page!.sections.find(({ displayName }) => displayName === name)!;
const edit = (form: Form5500, name: string) =>
  form.openSection(`${sectionOf(form, name).sectionId}`);
const answerOf = (form: Form5500, key: string, at = {}) =>
  form.sheet.answerOf(form.questionnaire.find(key)!, at);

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
  const { form, read, conditions, loseNextSave } = await open();
  const section = sectionOf(form, 'What the plan is like');
  edit(form, 'What the plan is like');
  const [repeat] = form.questionnaire.repeatsIn(section);
  const [code] = repeat!.questions;
  const rows = form.sheet.rowsOf(repeat!, {});
  form.sheet.removeRows(repeat!, {}, [rows[1]!]);
  const added = form.sheet.addRow(repeat!, {});
  form.answer(code!, { row: added }, '2F');
  const changed = form.sheet.rowsOf(repeat!, {});

  conditions.add({ address: '/answers', status: 500, times: 1 });
  expect(await form.save()).toBe(false);
  expect(form.error).toBeDefined();
  expect(form.isSavePending).toBe(false);
  expect(form.sheet.rowsOf(repeat!, {})).toEqual(changed);
  // The row was saved, but the response was lost. After the retry, there is still only one row.
  loseNextSave();
  expect(await form.save()).toBe(false);
  expect(await form.save()).toBe(true);
  expect(form.editId).toBeUndefined();
  expect(form.error).toBeUndefined();
  expect(form.isDirty()).toBe(false);
  expect([...(await read()).sheet.rowsOf(repeat!, {})].sort()).toEqual([...changed].sort());

  edit(form, 'What the plan is like');
  form.sheet.removeRows(repeat!, {}, changed);
  loseNextSave();
  await form.save();
  // The answer was saved, even if the user cancels now.
  await form.cancel();
  expect(form.sheet.rowsOf(repeat!, {})).toEqual((await read()).sheet.rowsOf(repeat!, {}));
});

test('After a lost response, changes and removals that reached the service count as saved', async () => {
  const { form, conditions } = await open('admin', 'Schedule C');
  const section = sectionOf(form, 'Service providers');
  const repeat = form.questionnaire.repeatOf(section)!;
  const [first, ...others] = form.sheet.rowsOf(repeat, {});
  const loseAnswer = () =>
    conditions.add({ address: '/answers', method: 'POST', status: 504, isDone: true, times: 1 });
  form.openSection(`${section.sectionId}.${others[0]}`);
  const [name] = repeat.questions;
  form.answer(name!, { row: others[0] }, 'Harbor Advisors');
  loseAnswer();
  expect(await form.save()).toBe(true);
  expect(form.editId).toBeUndefined();
  expect(form.error).toBeUndefined();
  expect(form.isDirty()).toBe(false);
  expect(form.sheet.answerOf(name!, { row: others[0] })).toBe('Harbor Advisors');

  loseAnswer();
  expect(await form.removeRows(section, repeat, [first!])).toBe(true);
  expect(form.error).toBeUndefined();
  expect(form.sheet.rowsOf(repeat, {})).toEqual(others);
});

test('If only some answers are accepted, the others stay in the open form and the reason is shown', async () => {
  const { form, alter } = await open();
  const [name, code] = ['SPONSOR_TRADE_NAME', 'BUSINESS_CODE'].map(
    (key) => form.questionnaire.find(key)!,
  );
  const errors = [{ code: 'X', description: 'No such name is registered.' }];
  alter('/answers', (answer) => {
    delete (answer.content ?? answer).standard[name!.questionId];
    answer.errors = errors;
  });
  edit(form, 'Plan sponsor');
  form.answer(name!, {}, 'Finch');
  form.answer(code!, {}, '311811');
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
  const { form: known, read, alter, bodiesSentTo } = await open();
  const idOf = (key: string) => known.questionnaire.find(key)!.questionId;
  const odd = {
    [idOf('SPONSOR_STATE')]: 'Ohio',
    [idOf('SPONSOR_ZIP')]: '44107-12',
    [idOf('BUSINESS_CODE')]: 311811,
  };
  alter('/answers', (answer) => Object.assign((answer.content ?? answer).standard, odd));
  const form = await read();
  await form.openPage(known.pageId);
  edit(form, 'Plan sponsor');
  form.answer(form.questionnaire.find('SPONSOR_TRADE_NAME')!, {}, 'Finch');
  expect(form.firstFault).toBeUndefined();
  expect(await form.save()).toBe(true);
  expect(bodiesSentTo('/answers').at(-1).standardUpdates).toMatchObject({
    ...odd,
    [idOf('BUSINESS_CODE')]: '311811',
    [idOf('SPONSOR_TRADE_NAME')]: 'Finch',
  });
  edit(form, 'Plan sponsor');
  form.answer(form.questionnaire.find('SPONSOR_STATE')!, {}, 'Ohi');
  expect(form.firstFault).toBe('SPONSOR_STATE');
});

test('A colleague’s changes to the same section are kept', async () => {
  const { form, read } = await open();
  const keys = ['PLAN_NAME', 'PLAN_NUMBER'];
  const [name, number] = keys.map((key) => form.questionnaire.find(key)!);
  const [repeat] = form.questionnaire.repeatsIn(sectionOf(form, 'What the plan is like'));
  const colleague = await read();
  await colleague.openPage(form.pageId);
  edit(form, 'Plan');
  edit(colleague, 'Plan');
  form.answer(name!, {}, 'Finch');
  colleague.answer(number!, {}, '002');
  expect(await colleague.save()).toBe(true);
  expect(await form.save()).toBe(true);
  expect(keys.map((key) => answerOf(form, key))).toEqual(['Finch', '002']);

  const change = async (by: Form5500, removed: number, added: string) => {
    edit(by, 'What the plan is like');
    by.sheet.removeRows(repeat!, {}, [by.sheet.rowsOf(repeat!, {})[removed]!]);
    by.answer(repeat!.questions[0]!, { row: by.sheet.addRow(repeat!, {}) }, added);
  };
  const codes = (by: Form5500) =>
    by.sheet.rowsOf(repeat!, {}).map((row) => by.sheet.answerOf(repeat!.questions[0]!, { row }));
  const before = codes(form);
  await colleague.openPage();
  await change(form, 1, '2F');
  await change(colleague, 2, '2T');
  expect(await colleague.save()).toBe(true);
  expect(await form.save()).toBe(true);
  expect(codes(form).sort()).toEqual(
    [...before.filter((_, index) => index !== 1 && index !== 2), '2F', '2T'].sort(),
  );
});

test('Saving an entry that a colleague has removed restores all of it', async () => {
  const { form, read } = await open('admin', 'Schedule C');
  const section = sectionOf(form, 'Service providers');
  const repeat = form.questionnaire.repeatOf(section)!;
  const row = form.sheet.rowsOf(repeat, {})[1]!;
  const answers = () => repeat.questions.map((asked) => form.sheet.answerOf(asked, { row }));
  const before = answers();
  form.openSection(`${section.sectionId}.${row}`);
  form.answer(form.questionnaire.find('PROVIDER_EIN')!, { row }, '31-5550188');
  const colleague = await read();
  expect(await colleague.removeRows(section, repeat, [row])).toBe(true);
  expect(await form.save()).toBe(true);
  expect(answers()).toEqual(
    before.map((answer, index) =>
      repeat.questions[index]!.answerKey === 'PROVIDER_EIN' ? '31-5550188' : answer,
    ),
  );
});

test('A return that a colleague has filed can’t be changed any more, and a message says so', async () => {
  const { form, bodiesSentTo, alter } = await open();
  edit(form, 'Plan');
  form.answer(form.questionnaire.find('PLAN_NAME')!, {}, 'Finch');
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
  const [warning] = form.findings.filter(({ severity }) => severity === 'warning');
  edit(form, 'Plan');
  form.answer(form.questionnaire.find('PLAN_NAME')!, {}, 'Finch');
  let isListAway = true;
  alter('/filings', (answer) => {
    const { content = answer } = answer;
    if (isListAway && Array.isArray(content)) throw new TypeError('Failed to fetch');
  });
  expect(await form.save()).toBe(false);
  expect(form.error).toBeDefined();
  await form.dismissWarnings([warning!]);
  expect(form.error).toBeDefined();
  expect([...bodiesSentTo('/answers'), ...bodiesSentTo('/warnings')]).toEqual([]);
  isListAway = false;
  expect(await form.save()).toBe(true);
});

test('A row that can’t be removed comes back, and no row can be removed while another is being edited', async () => {
  const { form, conditions, bodiesSentTo, toasts } = await open('admin', 'Schedule C');
  const section = sectionOf(form, 'Service providers');
  const repeat = form.questionnaire.repeatOf(section)!;
  const rows = form.sheet.rowsOf(repeat, {});
  conditions.add({ address: '/answers', status: 500, times: 1 });
  expect(await form.removeRows(section, repeat, [rows[0]!])).toBe(false);
  expect(form.sheet.rowsOf(repeat, {})).toEqual(rows);

  form.openSection(`${section.sectionId}.${rows[0]}`);
  expect(await form.removeRows(section, repeat, [rows[0]!])).toBe(false);
  expect(toasts).toEqual(['form5500.editInProgress']);
  await form.cancel();
  const removing = form.removeRows(section, repeat, [rows[0]!]);
  expect(await form.removeRows(section, repeat, [rows[1]!])).toBe(false);
  expect(await removing).toBe(true);
  expect(form.sheet.rowsOf(repeat, {})).toEqual([rows[1]]);
  expect(bodiesSentTo('/answers').at(-1)).toMatchObject({
    standardUpdates: {},
    multRowUpdates: {},
  });
});

test('A finding disappears when its answer is corrected, and comes back if the user cancels', async () => {
  const { form } = await open();
  const asked = form.questionnaire.find('BUSINESS_CODE')!;
  const found = () => form.findingsAbout(asked, {}).length;
  expect(found()).toBe(1);
  edit(form, 'Plan sponsor');
  form.answer(asked, {}, '3');
  expect(found()).toBe(0);
  await form.cancel();
  expect(found()).toBe(1);
  edit(form, 'Plan sponsor');
  form.answer(asked, {}, '311800');
  await form.save();
  expect(found()).toBe(0);
  expect(answerOf(form, 'BUSINESS_CODE')).toBe('311800');
});

test('If the administrator is the sponsor, only SAME is saved and the other answers are emptied', async () => {
  const { form } = await open();
  const section = sectionOf(form, 'Plan administrator');
  const found = section.action!.find((one) => one.type === 'SAME_AS_SPONSOR')!;
  const anchor = form.questionnaire.find(found.anchor)!;
  const others = form.questionnaire.questionsIn(section);
  edit(form, 'Plan administrator');
  form.answer(anchor, {}, 'N');
  expect(answerOf(form, found.target)).toBe('');
  expect(form.firstFault).toBeDefined();
  for (const one of others) if (one !== anchor) form.answer(one, {}, '4');
  // The question was never answered with "Y", so there is nothing to undo.
  form.answer(anchor, {}, 'N');
  expect(answerOf(form, found.target)).toBe('4');
  form.answer(anchor, {}, 'Y');
  const entered = others
    .filter((one) => one !== anchor)
    .flatMap((one) => form.sheet.answerOf(one, {}) || []);
  expect(entered).toEqual(['SAME']);
  expect(form.firstFault).toBeUndefined();
});

test('A contract without any value is left out, unless a value can be entered', async () => {
  const { form } = await open('admin', 'Schedule A');
  edit(form, 'Value of the contract');
  for (const key of ['GENERAL_ACCOUNT', 'SEPARATE_ACCOUNTS'])
    form.answer(form.questionnaire.find(key)!, form.answerPlaceOf(form.editedSection!), '');
  expect(await form.save()).toBe(true);
  const section = sectionOf(form, 'Value of the contract');
  expect(isNotApplicable(form, section)).toBe(true);
  expect(isLeftOut(form, section)).toBe(false);
  expect(isLeftOut(form, { ...section, summaryType: 'NOT_APPLICABLE_NO_EDIT' })).toBe(true);
});

test('Users without the right to save can’t change a return or have it checked', async () => {
  const { form, fetch } = await open('advisor');
  const asked = form.questionnaire.find('BUSINESS_CODE')!;
  const calls = fetch.mock.calls.length;
  edit(form, 'Plan sponsor');
  form.answer(asked, {}, '1');
  await form.validate();
  const section = form.questionnaire.pages
    .flatMap(({ sections }) => sections)
    .find(({ componentType }) => componentType === 'MULTI_ROW_SECTION')!;
  const repeat = form.questionnaire.repeatOf(section)!;
  const results = [
    await form.save(),
    await form.removeRows(section, repeat, form.sheet.rowsOf(repeat, form.answerPlaceOf(section))),
  ];
  expect(results).toEqual([false, false]);
  expect(form.editId).toBeUndefined();
  expect(form.isDirty()).toBe(false);
  expect(fetch.mock.calls.length - calls).toBe(0);
});

test('Late findings about earlier answers are ignored', async () => {
  const { form, holdNextAnswer } = await open();
  const asked = form.questionnaire.find('BUSINESS_CODE')!;
  const letGo = holdNextAnswer('/validation');
  const checking = form.validate();
  edit(form, 'Plan sponsor');
  form.answer(asked, {}, '311800');
  await form.save();
  letGo();
  await checking;
  expect(form.findingsAbout(asked, {})).toEqual([]);
  expect(form.isValidationPending).toBe(false);
});
