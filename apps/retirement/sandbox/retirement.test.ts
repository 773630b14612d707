import { addDays, dayOf } from '@vandrel/core/day';
import { xlsx } from '@vandrel/framework/spreadsheet';
import { strToU8, unzipSync, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { filingRels, filingsRel } from '../src/form5500/records';
import type { BulkRefusal, CensusEmployee, CensusPatch } from '../src/shared/census-records';
import { helpArticles, rels } from '../src/shared/codes';
import type { Linked, RetirementWorker } from '../src/shared/records';
import { bakeryName, buildersName, marketsCompanyName, sandboxClientFor } from './for-tests';

function begin(username?: string) {
  const visitor = sandboxClientFor(username);
  const { findCompany, follow, people } = visitor;
  const send = async (method: string, suffix: string, sent: object, name?: string) =>
    follow(await findCompany(name), rels.census, `/employees${suffix}`, sent, method);
  const patch = async (
    who: string | RetirementWorker,
    changes: Record<string, string>,
    name?: string,
  ) => {
    const { companyId } = await findCompany(name);
    const { employeeNumber } =
      typeof who === 'string'
        ? (await people(name)).find(({ lastName }) => lastName === who)!
        : who;
    const jsonPatch = Object.entries(changes).map(([path, value]) => ({
      op: 'replace' as const,
      path,
      value,
    }));
    return send(
      'PATCH',
      '',
      {
        useHrsIds: true,
        clientId: companyId,
        workerId: employeeNumber,
        jsonPatch,
      } satisfies CensusPatch,
      name,
    );
  };
  return { ...visitor, send, patch };
}
const codesOf = async (response: Response): Promise<string[]> =>
  response.status === 422
    ? (await response.json()).errors.map(({ code }: { code: string }) => code)
    : [`${response.status}`];

const baker: CensusEmployee = {
  country: 'US',
  taxPayerIdType: 'SSN',
  firstName: 'Nadia',
  lastName: 'Berg',
  taxPayerId: '987-65-0001',
  dateOfBirth: '1990-02-03',
  hireDate: '2024-05-06',
  displayId: 'B1',
  retirementInfo: {
    excludeType: { code: 'NONE' },
    hceTypeCurrentYear: { code: 1 },
    keyTypeCurrentYear: { code: 1 },
  },
};

test('Users without the right to see pay can’t find it in other amounts or in files', async () => {
  const caterer = 'Finch Street Catering';
  const admin = sandboxClientFor('admin');
  const advisor = sandboxClientFor('advisor');
  const companyOfAdmin = await admin.findCompany(caterer);
  const company = await advisor.findCompany(caterer);
  const [person] = await admin.people(caterer);
  const pathOf = (rel: string, { links = [] }: Linked = companyOfAdmin) =>
    new URL(links.find((one) => one.rel === rel)!.href).pathname;
  const [{ confirmationNumber }] = (await (await admin.ask(`GET ${pathOf(rels.payrolls)}`)).json())
    .content;
  const range = '?startDate=2026-01-01&endDate=2026-12-31';
  const closedPaths = [
    `${pathOf(rels.planActivity)}${range}`,
    pathOf(rels.assets),
    pathOf(rels.contributions),
    `${pathOf(rels.participantActivity, person)}${range}`,
    pathOf(rels.statements, person),
    `${pathOf(rels.statements, person)}/2026-3`,
    `${pathOf(rels.payrolls)}/submissions/${confirmationNumber}/file`,
    `${pathOf(rels.reports)}/contributions-2026-3`,
    `${pathOf(rels.compliance)}/2025/top-heavy/report`,
  ];
  for (const path of closedPaths) {
    expect((await admin.ask(`GET ${path}`)).status, path).toBe(200);
    expect((await advisor.ask(`GET ${path}`)).status, path).toBe(403);
  }
  expect(company.links!.map(({ rel }) => rel)).not.toContain(rels.planActivity);
  const reports = (await (await advisor.ask(`GET ${pathOf(rels.reports)}`)).json()).content;
  expect(new Set(reports.map(({ id }: { id: string }) => id.split('-')[0]))).toEqual(
    new Set(['loans']),
  );
});

test('The last digits of a tax ID aren’t sent to users who can’t see them', async () => {
  const digitsFor = async (username: string) => {
    const { findCompany, follow, read } = sandboxClientFor(username);
    const company = await findCompany();
    const [filing] = await read<Linked[]>(company, filingsRel);
    const answers = [
      follow(company, rels.payrolls, '/totals?planYear=2026'),
      follow(filing!, filingRels.form8955),
    ];
    return Promise.all(
      answers.map(
        async (answer) => (await (await answer).text()).match(/\*{3}-\*{2}-\d{4}/)?.length,
      ),
    );
  };
  expect(await digitsFor('admin')).toEqual([1, 1]);
  expect(await digitsFor('bookkeeper')).toEqual([undefined, undefined]);
});

test('Users get the plans of their companies, and only the links that their role allows', async () => {
  const { plans, findCompany } = begin();
  const { plansList = [] } = await plans();
  expect(plansList.map(({ companies }) => companies.map(({ companyName }) => companyName))).toEqual(
    [[bakeryName, 'Finch Street Catering', 'Finch Hollow Mill']],
  );
  const hrefs = plansList[0]!.companies.flatMap(({ links }) => links!.map(({ href }) => href));
  expect(new Set(hrefs).size).toBe(hrefs.length);
  const census = new URL((await findCompany()).links!.find(({ rel }) => rel === rels.census)!.href)
    .pathname;

  const linksOf = async (username: string) =>
    (await begin(username).findCompany()).links!.map(({ rel }) => rel);
  const [relsForStaff, relsForViewers, ...others] = await Promise.all(
    ['staff', 'advisor', 'bookkeeper', 'limited'].map(linksOf),
  );
  expect(relsForStaff).toEqual(
    expect.arrayContaining([
      rels.workers,
      rels.elections,
      rels.contacts,
      rels.billing,
      rels.census,
    ]),
  );
  const relsForEditors: string[] = [
    rels.billing,
    rels.census,
    rels.makeContribution,
    rels.import,
    rels.correctTotals,
  ];
  expect(relsForViewers).toEqual(relsForStaff!.filter((rel) => !relsForEditors.includes(rel)));
  expect(others).toEqual([relsForViewers, []]);
  for (const [username, address, status] of [
    ['staff', `POST ${census}/employees`, 403],
    ['staff', `GET ${census}/templates/nprCensus`, 200],
    ['advisor', `GET ${census}/templates/nprCensus`, 403],
    ['group', `GET ${census}/templates/nprCensus`, 403],
    ['employee', 'GET /retirement-rem/plans', 403],
  ] as const) {
    const sent = address.startsWith('POST') ? baker : undefined;
    const answer = await begin(username).ask(address, sent);
    expect(answer.status, `${username} ${address}`).toBe(status);
  }

  const ofClient = await begin('staff').plans('?clientId=10140');
  expect(ofClient.plansList!.map(({ isPooledEmployerPlan }) => isPooledEmployerPlan)).toEqual([
    true,
  ]);
  expect((await begin('staff').plans('?clientId=10160')).plansList).toEqual([]);
});

test('Missing employee data that is completed in the plan also changes in People, and vice versa', async () => {
  const { sandbox, people, patch } = begin();
  const missingInfoByName = async () =>
    (await people(bakeryName, '?missingInfo=true')).map(({ lastName, missingInfo }) => [
      lastName,
      missingInfo,
    ]);
  expect(await missingInfoByName()).toEqual([
    ['Ishii', ['DATE_OF_BIRTH']],
    ['Quispe', ['TAX_ID']],
    ['Santos', ['HIRE_DATE']],
    ['Whitlock', ['PAYROLL_NUMBER']],
  ]);
  const names = (await people()).map(({ lastName }) => lastName);
  expect(names.includes('Farouk')).toBe(false);
  expect(names.includes('Grabowski')).toBe(false);
  expect(names.includes('Novák')).toBe(true);

  expect((await patch('Ishii', { '/dateOfBirth': '1999-08-07' })).status).toBe(200);
  expect((await patch('Quispe', { '/taxPayerId': '987-65-0002' })).status).toBe(200);
  expect((await patch('Whitlock', { '/displayId': '123' })).status).toBe(200);
  const { world } = sandbox;
  const book = world.book('people', 'A10071');
  const factsOf = (lastName: string) =>
    book.factsOf(book.everybody.find((one) => one.lastName === lastName)!);
  expect(factsOf('Ishii').birthDate).toBe('1999-08-07');
  expect(factsOf('Quispe').taxId).toBe('987-65-0002');
  factsOf('Santos').hireDate = '2022-02-02';
  expect(await missingInfoByName()).toEqual([]);
});

test('Invalid employee data is refused with an error for each field', async () => {
  const { sandbox, send, patch } = begin();
  const today = dayOf(sandbox.world.now(), 'America/New_York');
  const refusals: [Partial<CensusEmployee>, string[]][] = [
    [{ firstName: ' ', lastName: 'x'.repeat(31) }, ['firstName.NotBlank', 'lastName.Size']],
    [{ taxPayerId: '98765' }, ['taxPayerId.Pattern']],
    // Marisol Alvarez already has both numbers.
    [
      { taxPayerId: '987-65-2300', displayId: '101' },
      ['taxPayerId.NotUnique', 'displayId.NotUnique'],
    ],
    [
      { dateOfBirth: '1990-02-30', hireDate: undefined },
      ['dateOfBirth.ParsableDateConstraint', 'hireDate.NotNull'],
    ],
    [{ dateOfBirth: today, hireDate: today }, ['dateOfBirth.Past']],
    [{ hireDate: '1989-01-01' }, ['hireDate.Invalid']],
    [{ hireDate: addDays(today, 200) }, ['hireDate.Invalid']],
    [
      { terminationDate: '2024-05-05', phoneNumber: '614555' },
      ['phoneNumber.Pattern', 'terminationDate.Invalid'],
    ],
    [
      { retirementInfo: { hceTypeCurrentYear: { code: 9 as 1 } } },
      ['retirementInfo.hceTypeCurrentYear.EnumConstraint'],
    ],
  ];
  for (const [change, codes] of refusals)
    expect(await codesOf(await send('POST', '', { ...baker, ...change }))).toEqual(codes);

  const patches: [string, Record<string, string>, string[], string?][] = [
    ['Alvarez', { '/lastName': '' }, ['lastName.NotBlank']],
    ['Alvarez', { '/dateOfBirth': addDays(today, -1) }, ['dateOfBirth.Invalid']],
    ['Alvarez', { '/taxPayerId': '987-65-0009' }, ['taxPayerId.Invalid']],
    ['Alvarez', { '/employmentStatus': 'TERMINATED' }, ['terminationDate.NotNull']],
    ['Alvarez', { '/salary': '1' }, ['400']],
    // Her birth date is missing, but that doesn't prevent other changes.
    ['Ishii', { '/city': 'Dayton' }, ['200']],
  ];
  for (const [lastName, changes, codes] of patches)
    expect(await codesOf(await patch(lastName, changes))).toEqual(codes);
});

test('Payroll data can be changed only for former employees, and not at all in a pooled plan', async () => {
  const { people, patch } = begin('group');
  const all = await people(marketsCompanyName);
  expect(all.length).toBeGreaterThanOrEqual(500);
  const active = all.find(({ employmentStatus }) => employmentStatus === 'ACTIVE');
  const former = all.find(({ employmentStatus }) => employmentStatus === 'TERMINATED');
  const [builder] = await people(buildersName);
  const move = async (person: RetirementWorker | undefined, companyName: string) =>
    (await patch(person!, { '/city': 'Dayton' }, companyName)).status;
  expect(await move(active, marketsCompanyName)).toBe(403);
  expect(await move(former, marketsCompanyName)).toBe(200);
  expect(await move(builder, buildersName)).toBe(403);
});

test('When an employee leaves and returns, the census and the classification show the same', async () => {
  const { findCompany, follow, people, patch } = begin();
  const read = async (): Promise<CensusEmployee> => {
    const { employeeNumber } = (await people()).find(({ lastName }) => lastName === 'Dubois')!;
    return (
      await (await follow(await findCompany(), rels.census, `/employees/${employeeNumber}`)).json()
    ).content[0];
  };
  expect(
    (await patch('Dubois', { '/employmentStatus': 'TERMINATED', '/terminationDate': '2026-11-30' }))
      .status,
  ).toBe(200);
  expect(await read()).toMatchObject({
    employmentStatus: 'TERMINATED',
    terminationDate: '2026-11-30',
    taxPayerId: '***-**-2351',
  });
  expect(
    (await patch('Dubois', { '/employmentStatus': 'ACTIVE', '/hireDate': '2026-12-01' })).status,
  ).toBe(200);
  expect(await read()).toMatchObject({ employmentStatus: 'ACTIVE', hireDate: '2026-12-01' });
  expect(await read()).not.toHaveProperty('terminationDate');

  const dubois = (await people()).find(({ lastName }) => lastName === 'Dubois')!;
  const change = {
    currentYear: { hceType: 'owner', keyType: 'officer', allocationGroup: { groupNumber: 1 } },
  };
  const saved = await (await follow(dubois, rels.classification, '', change, 'PATCH')).json();
  expect(saved.content).toMatchObject({
    currentYear: { hceType: 'owner', allocationGroup: { groupDescription: 'Owners' } },
    priorYear: { hceType: 'nonHighlyCompensated' },
  });
  expect((await read()).retirementInfo).toMatchObject({
    hceTypeCurrentYear: { code: 3 },
    keyTypeCurrentYear: { code: 2 },
  });
  const wrong = await follow(
    dubois,
    rels.classification,
    '',
    { priorYear: { keyType: 'king' } },
    'PATCH',
  );
  expect(await codesOf(wrong)).toEqual(['priorYear.keyType.EnumConstraint']);
});

test('An added employee is stored only once', async () => {
  const { people, send } = begin();
  const initialCount = (await people()).length;
  const first = await (await send('POST', '', baker)).json();
  expect(first.metadata.confirmationNumber).toBeTruthy();
  expect(await codesOf(await send('POST', '', { ...baker, firstName: 'Nina' }))).toEqual([
    'taxPayerId.NotUnique',
    'displayId.NotUnique',
  ]);
  expect(await people()).toHaveLength(initialCount + 1);
});

const columnNames = [
  'First name',
  'Last name',
  'Social Security number',
  'Birth date',
  'Hire date',
  'Paid',
];
const helper = (name: string, number: string, born = '3/14/2005') => [
  name,
  'Summer',
  number,
  born,
  '2026-06-01',
  'hourly',
];
const sheet = (rows: string[][], columns = columnNames) => xlsx({ columns, rows });
const importForm = (
  content: Uint8Array,
  { validateOnly, name = 'helpers.xlsx' }: { validateOnly: boolean; name?: string | undefined },
) => {
  const form = new FormData();
  form.append('importFile', new File([content as Uint8Array<ArrayBuffer>], name));
  form.append('validateOnly', `${validateOnly}`);
  return form;
};
const altered = (content: Uint8Array, from: string, to: string) => {
  const parts = unzipSync(content);
  const name = 'xl/worksheets/sheet1.xml';
  return zipSync({
    ...parts,
    [name]: strToU8(new TextDecoder().decode(parts[name]).replace(from, to)),
  });
};

test('A spreadsheet is checked row by row, and imported only if every row is valid', async () => {
  const { people, send } = begin();
  const initialCount = (await people()).length;
  const wrong = sheet([
    helper('Ana', '987-65-0011'),
    helper('', '987-65-0012'),
    helper('Bo', '987-65-0011', '31.12.2005'),
  ]);
  for (const validateOnly of [true, false]) {
    const response = await send('POST', '/bulk', importForm(wrong, { validateOnly }));
    expect(response.status).toBe(422);
    expect(await response.json()).toEqual({
      metadata: { totalValidImports: 1 },
      content: {
        fileErrors: [],
        rowErrors: [
          { code: 'firstName.NotBlank', sources: ['A3'] },
          { code: 'taxPayerId.NotUnique', sources: ['C4'] },
          { code: 'dateOfBirth.ParsableDateConstraint', sources: ['D4'] },
        ],
      },
    } satisfies BulkRefusal);
  }
  const right = sheet([helper('Ana', '987-65-0011'), helper('Bo', '987650012')]);
  const { metadata } = await (
    await send('POST', '/bulk', importForm(right, { validateOnly: true }))
  ).json();
  expect(metadata).toEqual({ totalErrors: 0, totalValidImports: 2 });
  expect(await people()).toHaveLength(initialCount);
  const imported = await (
    await send('POST', '/bulk', importForm(right, { validateOnly: false }))
  ).json();
  expect(imported.metadata.confirmationNumber).toBeTruthy();
  const after = await people();
  expect(after).toHaveLength(initialCount + 2);
  expect(after.at(-1)).toMatchObject({ firstName: 'Bo', dateOfBirth: '2005-03-14' });
  const again = await (
    await send('POST', '/bulk', importForm(right, { validateOnly: true }))
  ).json();
  expect(again).toMatchObject({
    metadata: { totalValidImports: 0 },
    content: { rowErrors: [{ code: 'taxPayerId.NotUnique' }] },
  });
});

test('Staff can check a spreadsheet, but not import it', async () => {
  const { send } = begin('staff');
  const file = sheet([helper('Ana', '987-65-0011')]);
  const check = await send('POST', '/bulk', importForm(file, { validateOnly: true }));
  const attempt = await send('POST', '/bulk', importForm(file, { validateOnly: false }));
  expect(check.status).toBe(200);
  expect(attempt.status).toBe(403);
});

test('A file that can’t be imported is refused with a reason', async () => {
  const { findCompany, follow, send } = begin();
  const template = new Uint8Array(
    await (await follow(await findCompany(), rels.census, '/templates/nprCensus')).arrayBuffer(),
  );
  const one = [helper('Ana', '987-65-0011')];
  const older = (text: string) =>
    new Uint8Array([
      0xd0,
      0xcf,
      0x11,
      0xe0,
      ...[...text].flatMap((letter) => [letter.charCodeAt(0), 0]),
    ]);
  const cases: [
    Uint8Array,
    ({ code: string; sources?: string[] } | undefined)[],
    (string | null)?,
    string?,
  ][] = [
    [template, [{ code: 'hasNoData' }]],
    [older('EncryptedPackage'), [{ code: 'passwordProtected' }], 'LOCKED'],
    [older('Workbook'), [{ code: 'unsupportedType' }]],
    [strToU8('First name,Last name'), [{ code: 'unsupportedType' }]],
    [new Uint8Array(5 * 1024 * 1024 + 1), [{ code: 'sizeTooLarge' }]],
    [altered(sheet(one), '<is><t>Ana</t></is>', 'EICAR-STANDARD-ANTIVIRUS-TEST-FILE'), [], 'EICAR'],
    [
      altered(sheet(one), ' t="inlineStr"><is><t>Ana</t></is>', '><f>A1</f><v>1</v>'),
      [{ code: 'hasFormulas', sources: ['A2'] }],
    ],
    [
      sheet([['Ana', 'Blue']], ['First name', 'Favorite color']),
      [
        {
          code: 'requiredColumnsMissing',
          sources: ['Last name', 'Social Security number', 'Birth date', 'Hire date'],
        },
        { code: 'hasUnknownColumns', sources: ['B1'] },
      ],
    ],
    [sheet(one), [{ code: 'nameTooLong' }], null, `${'x'.repeat(100)}.xlsx`],
  ];
  for (const [content, errors, virus = null, name] of cases) {
    const response = await send('POST', '/bulk', importForm(content, { validateOnly: true, name }));
    expect(response.status).toBe(422);
    expect(response.headers.get('x-virus-id')).toEqual(virus);
    expect((await response.json()).content.fileErrors).toEqual(errors);
  }
});

test('The help center has every article that the plan’s pages open', async () => {
  const { ask } = begin();
  for (const id of Object.values(helpArticles))
    expect((await ask(`GET /helpcenter-rem/articles/${id}`)).status).toBe(200);
});
