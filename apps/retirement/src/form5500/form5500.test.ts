import { expect, test } from 'vitest';
import type { PlanCompany } from '../shared/records';
import { faultIn } from './faults';
import { Questionnaire } from './questionnaire';
import type { FilingAnswers, FormPage, FormQuestion, FormSection } from './records';
import { isFixed } from './rows';
import { AnswerSheet } from './sheet';
import { buildRemovals, buildSectionUpdates } from './update';
import { formatWhileTyping, pastedFigure } from './values';
import { Form5500 } from './wizard';

const question = (
  answerKey: string,
  controlType = 'TEXT_QUESTION',
  more: Partial<FormQuestion> = {},
): FormQuestion => ({
  questionId: `q${answerKey}`,
  answerKey,
  controlType,
  displayName: answerKey,
  ...more,
});
const section = (
  sectionId: number,
  questions: FormQuestion[],
  more: Partial<FormSection> = {},
): FormSection => ({
  sectionId,
  displayName: `Section ${sectionId}`,
  componentType: 'GENERIC_SECTION',
  summaryType: 'NORMAL',
  groupings: [{ groupingId: sectionId * 10, componentType: 'QUESTION_GROUPING_2', questions }],
  ...more,
});
const page = (sections: FormSection[], pageId = 1): FormPage => ({
  pageId,
  displayName: `Page ${pageId}`,
  displayKey: `P${pageId}`,
  sections,
});
const amount = (key: string, more?: Partial<FormQuestion>) =>
  question(key, 'CURRENCY_QUESTION_2', more);

function open(sections: FormSection[], answers: Partial<FilingAnswers> = {}) {
  const questionnaire = new Questionnaire([page(sections)]);
  const saved: FilingAnswers = {
    standard: {},
    rows: {},
    scheduleA: {},
    status: { content: { status: {} } },
    findings: [],
    ...answers,
  };
  const sheet = new AnswerSheet(questionnaire, saved);
  const find = (key: string) => questionnaire.find(key)!;
  const update = (sectionId: number, place = {}) =>
    buildSectionUpdates(sheet, questionnaire, questionnaire.sectionOf(sectionId)!, place);
  return { questionnaire, sheet, saved, find, update };
}

test('Pages are listed from 1 upwards, then from 0 downwards', () => {
  const { pages } = new Questionnaire([3, -2, 1, 0].map((id) => page([], id)));
  expect(pages.map(({ pageId }) => pageId)).toEqual([1, 3, 0, -2]);
});

test.each([
  ['calc:A + B * C', { A: '1', B: '2', C: '3' }, '9'],
  ['calc:A - B', { A: '1234.5', B: '1000.3' }, '234.2'],
  ['calc:A + B + C', { A: '0.1', B: '0.2' }, '0.3'],
  ['calc:A / B', { A: '8', B: '2' }, '10'],
  ['calc:A + T', { A: '1' }, '1'],
])('The formula %s with the answers %j gives %s', (calcExpression, standard, total) => {
  const answers = Object.fromEntries(
    Object.entries(standard).map(([key, value]) => [`q${key}`, value]),
  );
  const { sheet, find } = open(
    [section(1, [amount('A'), amount('B'), amount('C'), amount('T', { calcExpression })])],
    {
      standard: answers,
    },
  );
  expect(sheet.answerOf(find('T'), {})).toBe(total);
});

test('Totals can include other totals, and each row has its own', () => {
  const sectionWithRows = section(
    2,
    [
      amount('PAID', { multRowKey: 'm' }),
      amount('DOUBLE', { multRowKey: 'm', calcExpression: 'calc:PAID + PAID + SUM' }),
    ],
    { componentType: 'MULTI_ROW_SECTION' },
  );
  const { sheet, find } = open(
    [
      section(1, [
        amount('A'),
        amount('SUM', { calcExpression: 'calc:A + A' }),
        amount('ALL', { calcExpression: 'calc:SUM + A' }),
      ]),
      sectionWithRows,
    ],
    { standard: { qA: '5' }, rows: { m: { 1: { qPAID: '1' }, 2: { qPAID: '20' } } } },
  );
  expect(sheet.answerOf(find('ALL'), {})).toBe('15');
  expect(sheet.answerOf(find('DOUBLE'), { row: '1' })).toBe('12');
  expect(sheet.answerOf(find('DOUBLE'), { row: '2' })).toBe('50');
});

test('An answer that becomes hidden is removed, and comes back if the user undoes the change', () => {
  const questions = [
    question('ASK'),
    question('WHY', 'TEXT_QUESTION', { hideExpression: 'N:ASK' }),
  ];
  const saved = { standard: { qASK: 'Y', qWHY: 'Because' } };
  const { sheet, find, update } = open([section(1, questions)], saved);
  expect(sheet.isHidden(find('WHY'), {})).toBe(false);
  sheet.enter(find('ASK'), {}, 'N');
  expect(update(1).standardUpdates).toEqual({ qASK: 'N', qWHY: null });
  // If the user changes the answer back, the old text is still there.
  sheet.enter(find('ASK'), {}, 'Y');
  expect(update(1).standardUpdates).toEqual({ qASK: 'Y', qWHY: 'Because' });

  // An answer that was already hidden when it was saved stays.
  const savedHidden = open([section(1, questions)], { standard: { qASK: 'N', qWHY: 'Because' } });
  expect(savedHidden.update(1).standardUpdates).toEqual({ qASK: 'N', qWHY: 'Because' });

  // Nothing was saved before, and the new answer is hidden again.
  const fresh = open([section(1, questions)], {});
  fresh.sheet.enter(fresh.find('ASK'), {}, 'Y');
  fresh.sheet.enter(fresh.find('WHY'), {}, 'Because');
  fresh.sheet.enter(fresh.find('ASK'), {}, 'N');
  expect(fresh.update(1).standardUpdates).toEqual({ qASK: 'N', qWHY: null });
});

test('An update contains the answers of its section, without calculated or temporary ones', () => {
  const { sheet, find, update } = open(
    [
      section(1, [
        amount('A'),
        question('COUNT', 'INTEGER_QUESTION'),
        question('ZIP', 'ZIP_QUESTION', { zipExtName: 'ZIP4' }),
        question('ZIP4', 'TEXT_QUESTION', { hideExpression: 'true' }),
        question('GONE'),
        question('NEVER'),
        question('HELP', 'TEXT_QUESTION', { doNotPersist: true }),
        amount('T', { calcExpression: 'calc:A' }),
      ]),
      section(2, [question('OTHER')]),
    ],
    { standard: { qZIP: '44107', qZIP4: '1234', qGONE: 'x', qOTHER: 'y', qHELP: 'z' } },
  );
  // The extension is part of the ZIP code field, whatever type the service sends.
  expect(find('ZIP4').type).toBe('ZIP_EXT_QUESTION');
  sheet.enter(find('A'), {}, '-$1,234.50');
  sheet.enter(find('COUNT'), {}, '1,200');
  sheet.enter(find('GONE'), {}, ' ');
  expect(update(1)).toEqual({
    standardUpdates: { qA: '-1234.50', qCOUNT: '1200', qZIP: '44107', qZIP4: '1234', qGONE: null },
    multRowUpdates: {},
    multRowDeletes: {},
  });
});

test('Figures that the user hasn’t changed are saved as they were, even if they are text', () => {
  const saved = { qA: '1234.567', qB: 'N/A', qCOUNT: '12.5' };
  const { sheet, find, update } = open(
    [section(1, [amount('A'), amount('B'), question('COUNT', 'INTEGER_QUESTION'), amount('C')])],
    {
      standard: saved,
    },
  );
  expect(sheet.fieldValueOf(find('B'), {})).toBe('N/A');
  sheet.enter(find('C'), {}, '$5.00');
  expect(update(1).standardUpdates).toEqual({ ...saved, qC: '5.00' });
  sheet.enter(find('B'), {}, '');
  expect(update(1).standardUpdates['qB']).toBeNull();
});

test('Rows that were added or removed are part of the update, and are forgotten when the user cancels', () => {
  const codes = {
    groupingId: 7,
    componentType: 'CODE_LIST_GROUPING',
    questions: [question('CODE', 'CODE_QUESTION', { multRowKey: 'm' })],
  };
  const { sheet, questionnaire, find, update, saved } = open(
    [section(1, [], { groupings: [codes] })],
    {
      rows: { m: { 1: { qCODE: '2E' }, 2: { qCODE: '2G' } } },
    },
  );
  const repeat = questionnaire.repeatOf(codes)!;
  const addedRow = sheet.addRow(repeat, {});
  expect(sheet.isDirty).toBe(false);
  sheet.enter(find('CODE'), { row: addedRow }, '2J');
  sheet.removeRows(repeat, {}, ['1']);
  const changed = {
    standardUpdates: {},
    multRowUpdates: { m: { 2: { qCODE: '2G' }, [addedRow]: { qCODE: '2J' } } },
    multRowDeletes: { m: ['1'] },
  };
  // The result is the same after a failed save.
  expect(update(1)).toEqual(changed);
  expect(update(1)).toEqual(changed);

  const finishSaving = sheet.startSaving();
  sheet.enter(find('CODE'), { row: '2' }, '2K');
  finishSaving({ ...saved, rows: { m: { 2: { qCODE: '2G' }, [addedRow]: { qCODE: '2J' } } } });
  expect(update(1)).toMatchObject({
    multRowUpdates: { m: { 2: { qCODE: '2K' } } },
    multRowDeletes: {},
  });
  sheet.removeRows(repeat, {}, ['2']);
  sheet.cancel();
  expect(sheet.rowsOf(repeat, {})).toEqual(['2', addedRow]);
  expect(buildRemovals(sheet, [repeat], {}).multRowDeletes).toEqual({});
});

test('Only the code that a plan always has is fixed in its list', () => {
  const list = (groupingId: number, key: string, multRowKey: string) => ({
    groupingId,
    componentType: 'CODE_LIST_GROUPING',
    questions: [question(key, 'CODE_QUESTION', { multRowKey })],
  });
  const { sheet, find } = open(
    [
      section(1, [], {
        groupings: [list(1, 'BENEFIT_CODE_P', 'p'), list(2, 'BENEFIT_CODE_W', 'w')],
      }),
    ],
    {
      rows: {
        p: { 1: { qBENEFIT_CODE_P: '3D' }, 2: { qBENEFIT_CODE_P: '2E' } },
        w: { 1: { qBENEFIT_CODE_W: '4A' } },
      },
    },
  );
  const isFixedIn = (key: string, row: string) =>
    isFixed({ sheet } as Form5500, find(key), { row });
  expect(isFixedIn('BENEFIT_CODE_P', '1')).toBe(true);
  expect(isFixedIn('BENEFIT_CODE_P', '2')).toBe(false);
  expect(isFixedIn('BENEFIT_CODE_W', '1')).toBe(false);
});

test('Only findings that the user can read prevent a return from being signed', () => {
  const finding = (errorCode: string, more: object) => ({
    errorCode,
    severity: 'error',
    sectionIds: [],
    pageIds: [],
    answerKeys: [],
    ...more,
  });
  const { saved } = open([]);
  const form = new Form5500(
    { companyId: 1 } as PlanCompany,
    { ffhId: 1, filingYear: 2026, formType: 'LONG_FORM', links: [] },
    { metadata: { ffhId: 1, filingYear: 2026, formType: 'LONG_FORM' } },
    [page([], 1), page([], 2)],
    {
      ...saved,
      status: { content: { status: { P1: { status: 'CONFIRMED' } } } },
      findings: [
        finding('confirmed', { pageIds: [1] }),
        finding('open', { pageIds: [1, 2] }),
        finding('nowhere', { pageIds: [9] }),
        finding('review', { isReviewError: true }),
        finding('attachments', { isAttachmentsError: true }),
      ],
    },
  );
  expect(form.visibleFindings.map(({ errorCode }) => errorCode)).toEqual([
    'open',
    'review',
    'attachments',
  ]);
});

test.each([
  [
    'Y',
    {
      qELIG_IND_SERV_PROV_C: 'Y',
      qINDIR_AMT_ELIG_SERV_PROV_C: '5',
      qINDIR_AMT_NON_ELIG_SERV_PROV_C: null,
    },
  ],
  [
    'n',
    {
      qELIG_IND_SERV_PROV_C: 'n',
      qINDIR_AMT_ELIG_SERV_PROV_C: null,
      qINDIR_AMT_NON_ELIG_SERV_PROV_C: '7',
    },
  ],
  [
    '',
    {
      qELIG_IND_SERV_PROV_C: null,
      qINDIR_AMT_ELIG_SERV_PROV_C: null,
      qINDIR_AMT_NON_ELIG_SERV_PROV_C: null,
    },
  ],
])(
  'Of a provider’s indirect payments, only the amount that matches the answer "%s" is saved',
  (answer, expected) => {
    const questions = [
      question('ELIG_IND_SERV_PROV_C', 'TEXT_QUESTION', { multRowKey: 'c' }),
      question('INDIR_AMT_ELIG_SERV_PROV_C', 'TEXT_QUESTION', { multRowKey: 'c' }),
      question('INDIR_AMT_NON_ELIG_SERV_PROV_C', 'TEXT_QUESTION', { multRowKey: 'c' }),
    ];
    const row = {
      qELIG_IND_SERV_PROV_C: answer,
      qINDIR_AMT_ELIG_SERV_PROV_C: '5',
      qINDIR_AMT_NON_ELIG_SERV_PROV_C: '7',
    };
    const { update } = open([section(1, questions, { componentType: 'MULTI_ROW_SECTION' })], {
      rows: { c: { 4: row } },
    });
    expect(update(1, { row: '4' }).multRowUpdates['c']!['4']).toEqual(expected);
  },
);

test('Each Schedule A has its own answers', () => {
  const { sheet, find, update } = open([section(1, [question('NAME')], { isSchedA: true })], {
    scheduleA: {
      1: { standard: { qNAME: 'Lakeshore' }, rows: {} },
      2: { standard: { qNAME: 'Harbor' }, rows: {} },
    },
  });
  sheet.enter(find('NAME'), { carrier: '2' }, 'Bay');
  expect(update(1, { carrier: '1' })).toMatchObject({
    schedANumber: '1',
    standardUpdates: { qNAME: 'Lakeshore' },
  });
  expect(update(1, { carrier: '2' })).toMatchObject({
    schedANumber: '2',
    standardUpdates: { qNAME: 'Bay' },
  });
});

// "|" is the position of the cursor.
test.each([
  ['CURRENCY_QUESTION', '1|', '$1|'],
  ['CURRENCY_QUESTION', '$1234|', '$1,234|'],
  ['CURRENCY_QUESTION', '$1,234.567|', '$1,234.56|'],
  ['CURRENCY_QUESTION', '$12|,345', '$12|,345'],
  ['CURRENCY_QUESTION', '$129|,345', '$129|,345'],
  ['CURRENCY_QUESTION', '$1,9|234', '$19|,234'],
  ['CURRENCY_QUESTION', '-|', '-|'],
  ['CURRENCY_QUESTION', '-|$5.00', '-$|5.00'],
  ['CURRENCY_QUESTION', '--5|', '$5|'],
  ['CURRENCY_QUESTION', '---5|', '-$5|'],
  ['CURRENCY_QUESTION', '$5.|', '$5.|'],
  ['INTEGER_QUESTION', '1234|', '1,234|'],
  ['INTEGER_QUESTION', '1,2a|34', '1,2|34'],
  ['INTEGER_QUESTION', '1,250.5|', '1,250.|'],
])('%s: typing %s gives %s', (type, typed, expected) => {
  const { text, caret } = formatWhileTyping(type, typed.replace('|', ''), typed.indexOf('|'));
  expect(`${text.slice(0, caret)}|${text.slice(caret)}`).toBe(expected);
});

test.each([
  ['CURRENCY_QUESTION', '$1,234.50\r\n', '1234.50'],
  ['CURRENCY_QUESTION', ' $ (1,234.50)', '-1234.50'],
  ['CURRENCY_QUESTION', '1.234,50', undefined],
  ['CURRENCY_QUESTION', '7,5', undefined],
  ['CURRENCY_QUESTION', '$12.349', undefined],
  ['CURRENCY_QUESTION', '81\t77.25', undefined],
  ['INTEGER_QUESTION', '1,234.00', '1234.00'],
  ['INTEGER_QUESTION', '12.75', undefined],
])('%s: pasting "%s" gives %s', (type, text, expected) => {
  expect(pastedFigure(type, text)).toBe(expected);
});

test.each<{
  type: string;
  validationRules?: FormQuestion['validationRules'];
  answer: string;
  message?: string;
}>([
  {
    type: 'TEXT_QUESTION',
    validationRules: { required: ['true', 'Missing'] },
    answer: ' ',
    message: 'Missing',
  },
  {
    type: 'TEXT_QUESTION',
    validationRules: { minLength: ['3', 'Short'] },
    answer: 'ab',
    message: 'Short',
  },
  { type: 'TEXT_QUESTION', validationRules: { minLength: ['3', 'Short'] }, answer: '' },
  {
    type: 'TEXT_QUESTION',
    validationRules: { pattern: ['^\\d+$', 'Digits'], pattern2: ['^1', 'One'] },
    answer: '23',
    message: 'One',
  },
  { type: 'TEXT_QUESTION', validationRules: { pattern: ['(', 'Broken'] }, answer: 'x' },
  { type: 'INTEGER_QUESTION', validationRules: { maxLength: ['4', 'Long'] }, answer: '1,234' },
  {
    type: 'CURRENCY_QUESTION',
    answer: '$12,345,678,901,234.00',
    message: 'Must be 15 digits or less, including 2 decimal places',
  },
  { type: 'CURRENCY_QUESTION', answer: '$1,234,567,890,123.00' },
])(
  '$type with the rules $validationRules: the answer "$answer" gets the message $message',
  ({ type, validationRules, answer, message }) => {
    const { find } = open([section(1, [question('A', type, { validationRules })])]);
    expect(faultIn(find('A'), answer)).toBe(message);
  },
);
