import { xlsx } from '@vandrel/framework/spreadsheet';
import { csvFileOf } from '@vandrel/sandbox/files';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { range } from 'es-toolkit';
import { expect, test } from 'vitest';
import { type NewWorker, type WorkerRow, workerFileColumns } from '../src/adding/adding';

const sandbox = sandboxPerTest('owner');
const workers = '/party-rem/companies/A10170/workers';
const company = (caid = 'A10170') => sandbox.world.company(caid)!;

async function read(
  name: string,
  content: Uint8Array | string,
): Promise<{ status: number; rows: WorkerRow[]; unread?: string[]; ids: string[] }> {
  const form = new FormData();
  form.set('file', new File([content as BlobPart], name));
  const answer = await sandbox.ask('owner', `POST ${workers}/file`, form);
  const { content: rows, metadata, messages = [] } = await answer.json();
  return {
    status: answer.status,
    rows,
    unread: metadata?.unreadColumns,
    ids: messages.map(({ messageId }: any) => messageId),
  };
}
const faultsOf = (rows: WorkerRow[]) =>
  rows.flatMap(({ line, faults = [] }) => faults.map(({ field }) => [line, field]));

const names = [
  'lastName',
  'firstName',
  'workerType',
  'taxId',
  'hireDate',
  'jobTitle',
  'pay',
  'per',
] as const;
const columns = names.map((name) => workerFileColumns[name]);
/**
 * Three rows have errors. The 11th has no last name, the 21st has the same tax id as the first, and
 * the 31st has an impossible start date.
 */
const fifty = range(50).map((index) => [
  index === 10 ? '' : `Muñoz “${index}”, Jr.`,
  'Zoë',
  index % 2 ? 'Employee' : '',
  `123-45-6${index === 20 ? 100 : 100 + index}`,
  index === 30 ? '2/30/2027' : '1/4/2027',
  'Cook',
  '$52,000.00',
  'Year',
]);

test.each([
  ['csv', csvFileOf],
  ['xlsx', xlsx],
])(
  'Fifty employees from a %s file are read within a second and added only once',
  async (ending, createFile) => {
    const countBefore = company().people.length;
    const file = createFile({ title: 'Employees', columns, rows: fifty });
    const startedAt = performance.now();
    const { rows } = await read(`people.${ending}`, file);
    expect(performance.now() - startedAt).toBeLessThan(1000);
    expect(faultsOf(rows)).toEqual([
      [12, 'lastName'],
      [22, 'taxId'],
      [32, 'hireDate'],
    ]);
    expect(rows[1]!.worker).toEqual({
      workerType: 'EMPLOYEE',
      lastName: 'Muñoz “1”, Jr.',
      firstName: 'Zoë',
      taxId: '123456101',
      hireDate: '2027-01-04',
      jobTitle: 'Cook',
      pay: { amount: '52000.00', per: 'YEAR' },
    });
    expect(company().people).toHaveLength(countBefore);

    const newWorkers = rows.map(({ worker, line }) => ({ ...worker, requestId: `${line}` }));
    /** Returns the positions of the workers who weren't added. */
    const addAll = async () => {
      const { content } = await sandbox.jsonOf('owner', `POST ${workers}/all`, newWorkers);
      expect(content).toHaveLength(50);
      return range(50).filter((index) => content[index].faults);
    };
    const peopleCount = () => sandbox.world.book('people', company()).everybody.length;
    expect(await addAll()).toEqual([10, 20, 30]);
    expect(peopleCount()).toBe(countBefore + 47);
    // The response to the first request was lost, so the same rows are sent again.
    newWorkers[10]!.lastName = 'Doe';
    expect(await addAll()).toEqual([20, 30]);
    expect(peopleCount()).toBe(countBefore + 48);
  },
);

test('An invalid date in an import is reported with the text from the file', async () => {
  const { rows } = await read(
    'people.csv',
    'Last name,First name,First day,Birth date,Job title\nDoe,Jo,next Monday,,Cook\nRoe,Al,,5/17,Cook',
  );
  expect(rows.map(({ faults }) => faults?.map(({ text }) => text))).toEqual([
    ['“next Monday” isn’t a date. Enter it like 2026-03-31.'],
    ['“5/17” isn’t a date. Enter it like 2026-03-31.', 'Choose the first day at work.'],
  ]);
});

test.each([
  { birthDate: '25.12.1990', pay: '$1,010.50', wrongFields: ['birthDate'] },
  { birthDate: '13/32/1985', pay: '18,75', wrongFields: ['birthDate', 'pay'] },
  { birthDate: '12/25/90', pay: '18.75', wrongFields: [] },
  { birthDate: '25-Dec-90', pay: '18.75', wrongFields: [] },
  { birthDate: 'December 25, 1990', pay: '18.75', wrongFields: [] },
  { birthDate: '25-Dez-1990', pay: '18.75', wrongFields: ['birthDate'] },
])(
  'Reads the birth date $birthDate and the pay $pay, and reports unclear values',
  async ({ birthDate, pay, wrongFields }) => {
    const { rows } = await read(
      'people.csv',
      `Last name,First name,First day,Birth date,Job title,Hourly rate\nDoe,Jo,1/4/27,"${birthDate}",Cook,"${pay}"`,
    );
    const { worker, faults = [] } = rows[0]!;
    expect(faults.map(({ field }) => field)).toEqual(wrongFields);
    expect(worker).toMatchObject({
      hireDate: '2027-01-04',
      birthDate: wrongFields.length > 0 ? birthDate : '1990-12-25',
    });
  },
);

test.each([
  ['Pay,Pay type', 'Salary', 'YEAR'],
  ['Pay,Pay type', 'Salaried', 'YEAR'],
  ['Pay,Pay type', 'Hourly', 'HOUR'],
  ['Pay,Pay type', 'Monthly salary', undefined],
  ['Salary,Pay type', '', undefined],
])('In the columns “%s”, the pay type “%s” means pay per %s', async (heads, type, per) => {
  const { rows } = await read(
    'people.csv',
    `Last name,First name,First day,Job title,${heads}\nDoe,Jo,1/4/2027,Cook,52000,${type}`,
  );
  expect(rows.map(({ worker, faults }) => (faults ? undefined : worker.pay!.per))).toEqual([per]);
});

test('An import recognizes columns by their common headings', async () => {
  const { rows, unread } = await read(
    'people.csv',
    'First Name,Last name *,SSN,Date of birth (MM/DD/YYYY),E-mail,Hire Date,Title,Job title,Hourly rate,Cell\nJo,Doe,123-45-6789,05-17-1990,jo@example.com,1/4/2027,Ms.,Cook,$18.50,+1 (614) 555-0178',
  );
  const worker: NewWorker = {
    workerType: 'EMPLOYEE',
    firstName: 'Jo',
    lastName: 'Doe',
    taxId: '123456789',
    birthDate: '1990-05-17',
    email: 'jo@example.com',
    phone: '(614) 555-0178',
    hireDate: '2027-01-04',
    jobTitle: 'Cook',
    pay: { amount: '18.50', per: 'HOUR' },
  };
  expect(rows).toEqual([{ line: 2, worker }]);
  expect(unread).toEqual(['Title']);
});

test('An import names the columns that it ignores, unless they are empty', async () => {
  const { rows, unread } = await read(
    'people.csv',
    'Last name,Shoe size,First name,Notes,Badge\nDoe,9,Jo,,,x\nRoe,,Al,,17',
  );
  expect(rows).toHaveLength(2);
  expect(unread).toEqual(['Shoe size', 'Badge', 'F']);
});

test('An import keeps the accents of a file saved on Windows', async () => {
  const text = 'Last name;First name;First day;Job title\r\n"Muñoz; Ávila";Zoë;2027-01-04;Cook';
  const { rows } = await read(
    'people.csv',
    Uint8Array.from(text, (letter) => letter.charCodeAt(0)),
  );
  expect(rows).toMatchObject([
    {
      line: 2,
      worker: { lastName: 'Muñoz; Ávila', firstName: 'Zoë' } satisfies Partial<NewWorker>,
    },
  ]);
});

test.each([
  ['people.pdf', '%PDF', 'PEOPLE221'],
  ['people.xlsx', 'not a workbook', 'PEOPLE221'],
  ['people.csv', 'Shop,Address\r\nStand 1,Mill Lane', 'PEOPLE224'],
  ['people.csv', 'Last name,First name', 'PEOPLE222'],
  ['infected.csv', 'Last name\r\nDoe', undefined],
])('Refuses to import %s with the content “%s”', async (name, text, id) => {
  expect(await read(name, text)).toMatchObject({ status: 422, ids: id ? [id] : [] });
});

test('People search ignores accents, filters by employment type and asks for a search in a large company', async () => {
  const find = async (username: string, caid: string, sent: object = {}) => {
    const answer = await sandbox.ask(username, 'POST /party-rem/people/search', {
      largeClientSize: 500,
      caids: [caid],
      ...sent,
    });
    const { content } = await answer.json();
    const names = content?.partyList?.map(
      ({ worker }: any) => worker.companyName ?? worker.partyName.displayFirstName,
    );
    return { status: answer.status, content, names };
  };
  const withAccent = await find('admin', 'A10071', { searchText: 'siobhan' });
  expect(withAccent.names).toEqual(['Siobhán']);

  const employmentTypes = ['INDEPENDENT_CONTRACTOR', 'CONTRACTOR'];
  const contractors = await find('admin', 'A10071', {
    filters: { workersFilter: { employmentTypes, employmentStatuses: ['ACTIVE'] } },
  });
  expect(contractors.names).toEqual(['Samir', 'Rosenthal Repairs']);

  const largeCompany = await find('owner', 'A10171');
  expect(largeCompany.content).toEqual({ largeClient: true });
  const otherCompany = await find('owner', 'A10071');
  expect(otherCompany.status).toBe(403);
});
