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

test.each<[string, Partial<CensusEmployee>, Partial<CensusForm>, Record<string, string>]>([
  ['a telephone with other signs', {}, { phoneNumber: '(216) 555-0110' }, {}],
  ['another telephone', {}, { phoneNumber: '(216) 555-0111' }, { '/phoneNumber': '2165550111' }],
  ['what was emptied', {}, { firstName: ' ' }, {}],
  ['a number that is locked', {}, { taxPayerId: '987-65-0002' }, {}],
  [
    'what the plan tests',
    { retirementInfo: { hceTypeCurrentYear: { code: 3 } } },
    { excludeType: 'UNION', hceTypeCurrentYear: '1' },
    { '/retirementInfo/excludeType/code': 'UNION', '/retirementInfo/hceTypeCurrentYear/code': '1' },
  ],
  [
    'who leaves',
    {},
    { employmentStatus: 'TERMINATED', terminationDate: '2026-06-30' },
    { '/employmentStatus': 'TERMINATED', '/terminationDate': '2026-06-30' },
  ],
  [
    'who leaves for good, on the same day',
    { employmentStatus: 'INACTIVE' },
    { employmentStatus: 'TERMINATED' },
    { '/employmentStatus': 'TERMINATED', '/terminationDate': '2025-01-02' },
  ],
  [
    'another last day',
    { employmentStatus: 'TERMINATED' },
    { terminationDate: '2025-01-03' },
    { '/employmentStatus': 'TERMINATED', '/terminationDate': '2025-01-03' },
  ],
  [
    'who comes back, on the first day that they had',
    { employmentStatus: 'TERMINATED' },
    { employmentStatus: 'ACTIVE', hireDate: '2024-05-06' },
    { '/employmentStatus': 'ACTIVE', '/hireDate': '2024-05-06' },
  ],
  [
    'who comes back, after their last day was changed, too',
    { employmentStatus: 'TERMINATED' },
    { employmentStatus: 'ACTIVE', hireDate: '2026-06-01', terminationDate: '2025-01-03' },
    { '/employmentStatus': 'ACTIVE', '/hireDate': '2026-06-01' },
  ],
])('Sends only what has changed about an employee: %s', (_what, known, edited, sent) => {
  const loaded = formOf({ ...nadia, ...known });
  const patches = patchesOf(loaded, { ...loaded, ...edited });
  const sentValues = Object.fromEntries(patches.map(({ path, value }) => [path, value]));
  expect(sentValues).toEqual(sent);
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
test.each([
  ['the first digit', '', '2', 1, phone, '(2', 2],
  ['the fourth', '(216', '(2165', 5, phone, '(216) 5', 7],
  ['one in the middle', '(216) 555', '(2176) 555', 4, phone, '(217) 655-5', 4],
  ['a sign of the shape, deleted', '(216) 555', '(216)555', 5, phone, '(216) 555', 4],
  ['one too many', '123-45-6789', '1230-45-6789', 4, number, '123-45-6789', 3],
  ['what was pasted', '', '123 45 6789', 11, number, '123-45-6789', 11, 'insertFromPaste'],
  ['with the country', '', '+1 216 555 0199', 15, phone, '(216) 555-0199', 14, 'insertFromPaste'],
  [
    'too many pasted over another one',
    '(216) 555-0100',
    '216-555-0199 x12',
    16,
    phone,
    '(216) 555-019912',
    16,
    'insertFromPaste',
  ],
  ['one of these deleted', '(216) 555-019912', '(216) 555-01991', 15, phone, '(216) 555-01991', 15],
  [
    'a sign of the shape, deleted forwards',
    '(216) 555',
    '(216 555',
    4,
    phone,
    '(216) 555',
    6,
    'deleteContentForward',
  ],
])(
  'The cursor stays next to its digit while a number is formatted: %s',
  (_what, former, now, caret, shape, text, newCaret, inputType?: string) => {
    const formatted = formatDigitsWhileTyping({ former, now, caret, shape, inputType });
    expect(formatted).toEqual({ text, caret: newCaret });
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
