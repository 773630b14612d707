import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { range } from 'es-toolkit';
import { expect, test } from 'vitest';
import { FileUpload } from './file-upload';
import {
  fieldsOf,
  historyOf,
  optionsOn,
  quarterStartDates,
  yearOfHistory,
} from './history-options';
import { historyService, type PayHistoryOption, type PayHistoryStatus } from './history-service';
import {
  asksForFiles,
  type PayHistoryFacts,
  type PayHistoryMessageKey,
  payHistoryFactsOf,
  priorPayrollMessageKey,
} from './message-key';
import { checkPickedFiles, type PickedFault } from './picked-files';

test.each<[now: string, saved: PayHistoryOption | undefined, count: number]>([
  ['2026-09-30', undefined, 2],
  ['2026-09-30', 'BEGIN_NEXT_YEAR', 3],
  ['2026-10-01', undefined, 3],
])(
  'On %s, with the saved option %s, the client can choose from %i options',
  (now, saved, count) => {
    expect(optionsOn(now, saved)).toHaveLength(count);
  },
);

test('The firm can take over in this quarter or a later one, and a single choice is preselected', () => {
  expect(quarterStartDates('2026-03-31')).toEqual(['2026-01-01']);
  expect(quarterStartDates('2026-08-03', '2026-04-01')).toEqual([
    '2026-04-01',
    '2026-07-01',
    '2026-10-01',
  ]);
  const preselectedOn = (now: string) => fieldsOf(undefined, now).quarterStartDate;
  expect(preselectedOn('2026-02-01')).toBe('2026-01-01');
  expect(preselectedOn('2026-05-01')).toBe('');
  expect(preselectedOn('2026-12-25')).toBe('2026-10-01');
});

test.each(['USE_CURRENT_YEAR', 'NOTHING_PAID', 'BEGIN_NEXT_YEAR'] as const)(
  'An answer given in December is still about that year in January: %s',
  async (option) => {
    const { user } = signInToSandbox('owner');
    const { caid } = user.clients[0]!;
    await historyService.addOptions({ caid }, historyOf(option, '2026-10-01', '2026-12-24'));
    const stored = await historyService.options({ caid });
    expect(yearOfHistory(stored!, '2027-01-06')).toBe(2026);
  },
);

const small = (name: string) => ({ name, size: 10 });
const sixFiles = range(6).map((index) => small(`${index}.pdf`));

test.each<[string, { name: string; size: number }[], PickedFault[][]]>([
  ['what can be used', [small('a.PDF'), small('b.xlsx')], [[], []]],
  ['too many', sixFiles, sixFiles.map(() => ['maxFileCount'])],
  [
    'too large together',
    [small('a.pdf'), { name: 'b.pdf', size: 20 * 1024 * 1024 }],
    [['maxBatchSize'], ['maxBatchSize']],
  ],
  [
    'a name that is already in use',
    [small('Old.PDF'), small('a.pdf'), small('A.pdf')],
    [['fileNameInUse'], [], ['fileNameInUse']],
  ],
  ['another type', [small('a.exe')], [['wrongFileType']]],
  ['no ending', [small('payroll')], [['wrongFileType', 'invalidFileName']]],
  ['nothing in it', [{ name: 'a.pdf', size: 0 }], [['empty']]],
  [
    'an odd name',
    [small('a\\b.pdf'), small(`${'a'.repeat(97)}.pdf`)],
    [['slashNotAllowed'], ['nameLengthLimit']],
  ],
])('Checks the files that the user has picked: %s', (_, files, expected) => {
  expect(checkPickedFiles(files, ['old.pdf'])).toEqual(expected);
});

/** Each letter sets one of the facts. */
const factsFor = (flags: string): PayHistoryFacts => ({
  isExtraction: flags.includes('e'),
  hasOptionalProducts: flags.includes('o'),
  hasPaidPeople: flags.includes('p'),
  isComplete: flags.includes('c'),
  isOptionalProductSelected: flags.includes('s'),
  isUnderReview: flags.includes('r'),
  hasFiles: flags.includes('f'),
});
test.each([
  ['eocs', 'extractionCompleteSelectedProduct'],
  ['eopc', 'extractionCompleteNotSelectedProduct'],
  ['eos', 'extractionNotCompleteSelectedProduct'],
  ['eo', 'extractionNotCompleteNotSelectedProduct'],
  ['epcs', 'extractionNoOptionalProducts'],
  ['opcs', 'paidPeopleOptionalProductsComplete'],
  ['op', 'paidPeopleOptionalProductsNotComplete'],
  ['ocs', 'notPaidPeopleOptionalProductsCompleteSelectedProduct'],
  ['oc', 'notPaidPeopleOptionalProductsCompleteNotSelectedProduct'],
  ['os', 'notPaidPeopleOptionalProductsNotCompleteSelectedProduct'],
  ['o', 'notPaidPeopleOptionalProductsNotCompleteNotSelectedProduct'],
  ['pcf', 'complete'],
  ['prf', 'underReview'],
  ['pf', 'actionNeeded'],
  ['p', 'notStarted'],
  ['', 'noFilesNeededNoPriorWageOrOptionalProduct'],
])('Chooses the message about earlier payrolls for the flags "%s"', (flags, key) => {
  expect(priorPayrollMessageKey(factsFor(flags))).toBe(key);
  expect(asksForFiles(key as PayHistoryMessageKey)).toBe(['op', 'pf', 'p'].includes(flags));
});

test.each<[PayHistoryOption, PayHistoryStatus, string]>([
  ['USE_CURRENT_YEAR', {}, 'notStarted'],
  ['USE_CURRENT_YEAR', { hasPaidPeople: false }, 'noFilesNeededNoPriorWageOrOptionalProduct'],
  ['NOTHING_PAID', { isExtraction: true }, 'noFilesNeededNoPriorWageOrOptionalProduct'],
  [
    'BEGIN_NEXT_YEAR',
    { hasPaidPeople: true, hasOptionalProducts: true, isOptionalProductSelected: true },
    'notPaidPeopleOptionalProductsNotCompleteSelectedProduct',
  ],
])(
  'Chooses the message about earlier payrolls for the option %s and the status %j',
  (option, status, key) => {
    const facts = payHistoryFactsOf({ option }, { status, hasFiles: false });
    expect(priorPayrollMessageKey(facts)).toBe(key);
  },
);

test('Each file is uploaded once even if a response is lost, and a refused file stays with its error', async () => {
  const { user, loseNextAnswer } = signInToSandbox('owner');
  const { caid } = user.clients[0]!;
  const upload = new FileUpload(caid);
  const pdf = (name: string, text = name) => new File([text], name, { type: 'application/pdf' });
  const infected = pdf('infected.pdf');
  upload.edit.change({
    files: [pdf('a.pdf'), infected, pdf('b.pdf')],
    categories: ['PAYROLL_REGISTERS'],
  });
  loseNextAnswer('/files', 504);
  await expect(upload.send(upload.edit.value)).rejects.toMatchObject({
    messageGroup: { messages: [{ messageArgs: ['1'] }] },
  });
  const storedNames = async () => {
    const files = await historyService.files({ caid });
    return files.map(({ name }) => name);
  };
  expect(await storedNames()).toEqual(['a.pdf', 'b.pdf']);
  expect(upload.edit.value.files).toEqual([infected]);
  expect(upload.failureOf(infected)).toBe('qel.core.upload.infected');
  upload.remove(infected);
  expect(upload.edit.value.files).toEqual([]);

  const unwanted = pdf('d.pdf');
  upload.edit.change({ files: [pdf('c.pdf'), unwanted] });
  const sending = upload.send(upload.edit.value);
  upload.remove(unwanted);
  await sending;
  expect(await storedNames()).toEqual(['a.pdf', 'b.pdf', 'c.pdf']);
});

test('A file that failed to upload isn’t mistaken for an earlier file with the same name', async () => {
  const { user, conditions } = signInToSandbox('owner');
  const { caid } = user.clients[0]!;
  const sendFileWith = async (text: string) => {
    const upload = new FileUpload(caid);
    upload.edit.change({
      files: [new File([text], 'payroll.pdf', { type: 'application/pdf' })],
      categories: ['PAYROLL_REGISTERS'],
    });
    await upload.send(upload.edit.value);
  };
  await sendFileWith('First quarter');
  conditions.add({ address: '/files', method: 'POST', status: 504, times: 1 });
  await expect(sendFileWith('The second quarter')).rejects.toThrow();
});
