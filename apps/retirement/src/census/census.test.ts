import type { ValidationError } from '@vandrel/framework/errors';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { expect, test } from 'vitest';
import type { CensusEmployee } from '../shared/census-records';
import { formatDigitsWhileTyping } from '../shared/digits-input';
import { type CensusForm, formOf, patchesOf, recordOf } from './census-form';
import { reasonForReadOnly } from './edit-employee';
import { asFieldRefusal, findingsIn, placesIn } from './refusals';
import { en } from './texts/en';

const nadia: CensusEmployee = {
  employeeNumber: 7,
  employmentStatus: 'ACTIVE',
  firstName: 'Nadia',
  lastName: 'Berg',
  phoneNumber: '2165550110',
  hireDate: '2024-05-06',
  terminationDate: '2025-01-02',
  taxPayerId: '***-**-0001',
};

test.each<{
  title: string;
  savedEmployee: Partial<CensusEmployee>;
  editedFields: Partial<CensusForm>;
  sentValues: Record<string, string>;
}>([
  {
    title: 'nothing if a phone number is only formatted differently',
    savedEmployee: {},
    editedFields: { phoneNumber: '(216) 555-0110' },
    sentValues: {},
  },
  {
    title: 'a new phone number',
    savedEmployee: {},
    editedFields: { phoneNumber: '(216) 555-0111' },
    sentValues: { '/phoneNumber': '2165550111' },
  },
  {
    title: 'nothing for an emptied field',
    savedEmployee: {},
    editedFields: { firstName: ' ' },
    sentValues: {},
  },
  {
    title: 'nothing for the locked tax ID',
    savedEmployee: {},
    editedFields: { taxPayerId: '987-65-0002' },
    sentValues: {},
  },
  {
    title: 'the data for the plan’s yearly tests',
    savedEmployee: { retirementInfo: { hceTypeCurrentYear: { code: 3 } } },
    editedFields: { excludeType: 'UNION', hceTypeCurrentYear: '1' },
    sentValues: {
      '/retirementInfo/excludeType/code': 'UNION',
      '/retirementInfo/hceTypeCurrentYear/code': '1',
    },
  },
  {
    title: 'the status and last day of an employee who leaves',
    savedEmployee: {},
    editedFields: { employmentStatus: 'TERMINATED', terminationDate: '2026-06-30' },
    sentValues: { '/employmentStatus': 'TERMINATED', '/terminationDate': '2026-06-30' },
  },
  {
    title: 'the saved last day again if an inactive employee leaves for good',
    savedEmployee: { employmentStatus: 'INACTIVE' },
    editedFields: { employmentStatus: 'TERMINATED' },
    sentValues: { '/employmentStatus': 'TERMINATED', '/terminationDate': '2025-01-02' },
  },
  {
    title: 'the status again with a new last day',
    savedEmployee: { employmentStatus: 'TERMINATED' },
    editedFields: { terminationDate: '2025-01-03' },
    sentValues: { '/employmentStatus': 'TERMINATED', '/terminationDate': '2025-01-03' },
  },
  {
    title: 'the saved hire date again if an employee comes back',
    savedEmployee: { employmentStatus: 'TERMINATED' },
    editedFields: { employmentStatus: 'ACTIVE', hireDate: '2024-05-06' },
    sentValues: { '/employmentStatus': 'ACTIVE', '/hireDate': '2024-05-06' },
  },
  {
    title: 'only the new hire date if an employee comes back and their last day was changed, too',
    savedEmployee: { employmentStatus: 'TERMINATED' },
    editedFields: {
      employmentStatus: 'ACTIVE',
      hireDate: '2026-06-01',
      terminationDate: '2025-01-03',
    },
    sentValues: { '/employmentStatus': 'ACTIVE', '/hireDate': '2026-06-01' },
  },
])('After an edit, the service gets $title', ({ savedEmployee, editedFields, sentValues }) => {
  const loaded = formOf({ ...nadia, ...savedEmployee });
  const patches = patchesOf(loaded, { ...loaded, ...editedFields });
  expect(Object.fromEntries(patches.map(({ path, value }) => [path, value]))).toEqual(sentValues);
});

test.each([
  [{}, 'ACTIVE', undefined],
  [{ isPayrollIntegration: true }, 'ACTIVE', 'census.fromPayroll'],
  [{ isPayrollIntegration: true }, 'TERMINATED', undefined],
  [{ is316: true }, 'TERMINATED', 'census.keptElsewhere'],
])(
  'With %j, the reason why an employee with the status %s can’t be edited is %s',
  (flags, employmentStatus, expected) => {
    const company = { companyId: 1, companyName: 'Larkspur Markets', ...flags };
    expect(reasonForReadOnly(company, { employmentStatus })).toBe(expected);
  },
);

test.each([
  [undefined, undefined, ''],
  [1, 1, 'false'],
  [1, undefined, 'true'],
  [1, 3, 'true'],
] as const)(
  'With the types %s and %s, an employee is highly compensated or a key employee: "%s"',
  (hceType, keyType, expected) => {
    const retirementInfo = {
      ...(hceType && { hceTypePriorYear: { code: hceType } }),
      ...(keyType && { keyTypePriorYear: { code: keyType } }),
    };
    const form = formOf({ ...nadia, retirementInfo });
    expect(form.lastYearClassification).toBe(expected);
    expect(recordOf(form).retirementInfo).toEqual(retirementInfo);
  },
);

const phone = '(###) ###-####';
const number = '###-##-####';
test.each<{
  title: string;
  formerText: string;
  newText: string;
  caret: number;
  shape: string;
  formattedText: string;
  newCaret: number;
  inputType?: string;
}>([
  {
    title: 'the first digit is typed',
    formerText: '',
    newText: '2',
    caret: 1,
    shape: phone,
    formattedText: '(2',
    newCaret: 2,
  },
  {
    title: 'the fourth digit is typed',
    formerText: '(216',
    newText: '(2165',
    caret: 5,
    shape: phone,
    formattedText: '(216) 5',
    newCaret: 7,
  },
  {
    title: 'a digit is typed in the middle',
    formerText: '(216) 555',
    newText: '(2176) 555',
    caret: 4,
    shape: phone,
    formattedText: '(217) 655-5',
    newCaret: 4,
  },
  {
    title: 'a character of the format is deleted',
    formerText: '(216) 555',
    newText: '(216)555',
    caret: 5,
    shape: phone,
    formattedText: '(216) 555',
    newCaret: 4,
  },
  {
    title: 'an extra digit is typed',
    formerText: '123-45-6789',
    newText: '1230-45-6789',
    caret: 4,
    shape: number,
    formattedText: '123-45-6789',
    newCaret: 3,
  },
  {
    title: 'a number is pasted',
    formerText: '',
    newText: '123 45 6789',
    caret: 11,
    shape: number,
    formattedText: '123-45-6789',
    newCaret: 11,
    inputType: 'insertFromPaste',
  },
  {
    title: 'a phone number is pasted with its country code',
    formerText: '',
    newText: '+1 216 555 0199',
    caret: 15,
    shape: phone,
    formattedText: '(216) 555-0199',
    newCaret: 14,
    inputType: 'insertFromPaste',
  },
  {
    title: 'a number with extra digits is pasted over another one',
    formerText: '(216) 555-0100',
    newText: '216-555-0199 x12',
    caret: 16,
    shape: phone,
    formattedText: '(216) 555-019912',
    newCaret: 16,
    inputType: 'insertFromPaste',
  },
  {
    title: 'an extra digit is deleted',
    formerText: '(216) 555-019912',
    newText: '(216) 555-01991',
    caret: 15,
    shape: phone,
    formattedText: '(216) 555-01991',
    newCaret: 15,
  },
  {
    title: 'a character of the format is deleted with the Delete key',
    formerText: '(216) 555',
    newText: '(216 555',
    caret: 4,
    shape: phone,
    formattedText: '(216) 555',
    newCaret: 6,
    inputType: 'deleteContentForward',
  },
])(
  'The cursor stays next to its digit when $title',
  ({ formerText, newText, caret, shape, formattedText, newCaret, inputType }) => {
    const formatted = formatDigitsWhileTyping({
      formerText,
      newText,
      caret,
      shape,
      inputType,
    });
    expect(formatted).toEqual({ text: formattedText, caret: newCaret });
  },
);

const refusal = (data: object, headers = {}) =>
  Object.assign(new Error(), { causedBy: { status: 422, data, headers } });
const provideTexts = () => {
  const texts = new Map(Object.entries(en));
  const text = (key: string, [first]: readonly unknown[] = []) =>
    (texts.get(key) ?? key).replace('{0}', `${first}`);
  provide(LocaleService, { text, has: (key) => texts.has(key) });
};

test('Each error from the service is shown at its field, in the order of the form', () => {
  provideTexts();
  const codes = [
    'retirementInfo.keyTypePriorYear.EnumConstraint',
    'firstName.Size',
    'taxPayerId.NotUnique',
    'odd',
  ];
  const { messageGroup } = asFieldRefusal(
    refusal({ errors: codes.map((code) => ({ code })) }),
  ) as ValidationError;
  const shownErrors = messageGroup!.messages.map(({ entityIdList, text }: any) => [
    entityIdList?.[0].entityKey,
    text,
  ]);
  expect(shownErrors).toEqual([
    [undefined, 'The plan can’t accept this.'],
    ['firstName', 'Use at most 30 characters.'],
    ['taxPayerId', 'Someone in the plan already has this.'],
    ['lastYearClassification', 'Choose one of the options.'],
  ]);
  expect(messageGroup!.messages[1]).toMatchObject({ header: 'census.field.firstName' });
  const offline = refusal({});
  expect(asFieldRefusal(offline)).toBe(offline);
});

test('Errors in adjacent cells are shown as a range, and a long list ends with a count', () => {
  provideTexts();
  const cellsInColumnB = (step: number) =>
    Array.from({ length: 1500 }, (_, index) => `B${2 + index * step}`);
  const adjacent = cellsInColumnB(1).reverse();
  expect(placesIn(['Hire date', 'AA7', 'C4', ...adjacent])).toEqual([
    'Hire date',
    'B2–B1501',
    'C4',
    'AA7',
  ]);
  const everySecond = cellsInColumnB(2);
  expect(placesIn(everySecond).slice(19)).toEqual(['B40', 'and 1480 more']);
});

test('The same error in several rows of a file is listed once', () => {
  provideTexts();
  const rowErrors = [
    { code: 'lastName.NotBlank', sources: ['C4'] },
    { code: 'dateOfBirth.NotNull', sources: ['E3'] },
    { code: 'lastName.NotNull', sources: ['C4', 'C9'] },
  ];
  const { rowFaults, ...counts } = findingsIn(
    refusal({ metadata: { totalValidImports: 3 }, content: { rowErrors } }),
  )!;
  expect(rowFaults.map(({ title, sources }) => [title, sources])).toEqual([
    ['Birth date', ['E3']],
    ['Last name', ['C4', 'C9']],
  ]);
  expect(counts).toMatchObject({ totalValidImports: 3, totalErrors: 2 });
});

test('A file with a virus or without required columns shows an error', () => {
  provideTexts();
  expect(findingsIn(refusal({}, { 'x-virus-id': 'A1' }))).toMatchObject({
    totalErrors: 1,
    fileFaults: [{ id: 'passwordProtected' }],
  });
  const fileErrors = [{ code: 'importFile.requiredColumnsMissing', sources: ['Hire date'] }];
  const findings = findingsIn(refusal({ content: { fileErrors, rowErrors: null } }));
  expect(findings?.fileFaults).toMatchObject([
    { title: 'Some columns are missing', sources: ['Hire date'] },
  ]);
  expect(findingsIn(refusal({}))).toBeUndefined();
});
