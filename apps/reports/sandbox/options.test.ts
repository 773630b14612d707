import { fileNameIn } from '@vandrel/framework/file-answer';
import { createSandbox, type Sandbox } from '@vandrel/sandbox';
import { sumBy, uniq } from 'es-toolkit';
import { strFromU8 } from 'fflate';
import { describe, expect, test } from 'vitest';
import type { ReportInputs, ReportResult, ReportSubmission } from '../src/data/records';
import { reportsOf } from './library';
import { sheetWith } from './option-sheet';

const at = (day: string) => Date.parse(`${day}T00:00:00Z`);
const bakery = {
  caid: 'A10071',
  companyId: '0071 4482',
  companyName: 'Juniper & Finch Bakery',
  displayName: 'Juniper & Finch Bakery',
};
const caterer = {
  caid: 'A10088',
  companyId: '0088 1720',
  companyName: 'Finch Street Catering',
  displayName: 'Finch Street Catering',
};
const days = {
  startDateMs: at('2026-11-01'),
  endDateMs: at('2026-12-31'),
  dateType: 'RANGE',
  dateRangeType: 'OV_CUSTOM',
};
const person = {
  maskSsn: 'OV_MASK',
  employeeIdentifier: 'OV_EMP_ID',
  sortBy: 'OV_EMP_NM',
  groupBy: ['OV_BY_ORG_LVL'],
};
const file = { outputFormat: 'CSV', layoutId: 'STANDARD' };

/** For each report, the options that its form sends, and an invalid value for one of them. */
const formOptions: Readonly<Record<string, readonly [options: object, wrong: object]>> = {
  '401SOC': [{ clients: [bakery], ...days }, { dateType: 'CHECK' }],
  CDFTC: [{ clients: [bakery], ...file }, { outputFormat: 'PDF' }],
  CEDDTC: [{ clients: [bakery], outputFormat: 'XLS' }, { outputFormat: 'xlsx' }],
  EMPDCF: [
    { clients: [bakery, caterer], employees: ['ALL'], employeeStatus: ['OV_ACTIVE'], ...file },
    { employeeStatus: [] },
  ],
  EMPDTC: [{ clients: [caterer], ...file }, { layoutId: 'NOBODYS' }],
  ESRALD: [
    {
      clients: [bakery],
      ...days,
      calculationType: 'percentAllocation',
      includeChildCompanies: true,
    },
    { clients: [caterer], includeChildCompanies: true },
  ],
  HRHNBD: [{ clients: [bakery] }, { clients: [bakery, caterer] }],
  HREEDD: [
    { clients: [bakery], startDateMs: at('2026-12-24'), dateType: 'RANGE' },
    { endDateMs: at('2026-12-25') },
  ],
  HRFEED: [{ clients: [bakery], ...days, includeDetail: false }, { includeDetail: 'summary' }],
  HRSFZG: [{ clients: [bakery], planYear: 'previous' }, { planYear: '2026' }],
  ODESRT: [{ clients: [bakery, caterer], ...days, ...file }, { startDateMs: at('2015-01-01') }],
  ODGPPS: [{ clients: [bakery, caterer], ...days, subtitle: 'For the bank' }, { clients: [] }],
  ODNTPD: [
    {
      clients: [bakery],
      ...days,
      dateType: 'OV_CHK_DT',
      ...person,
      employeeStatus: ['OV_ACTIVE'],
      employeeTypes: ['OV_EMPS'],
    },
    { employeeStatus: ['OV_TERM'] },
  ],
  ODPR13: [{ clients: [bakery], ...days, ...person }, { groupBy: ['OV_INC_TTLS'] }],
  RETPD: [
    { clients: [bakery, caterer], ...days, dateType: 'CHECK', ...file },
    { dateType: 'OV_PE_DT' },
  ],
  SGLDAY: [
    {
      clients: [bakery],
      startDateMs: at('2026-12-01'),
      endDateMs: at('2026-12-25'),
      dateType: 'CHECK',
    },
    { dateType: 'RANGE' },
  ],
  RNGRPT: [{ clients: [bakery, caterer], ...days, ...file }, { endDateMs: at('2026-10-01') }],
  CMPRPT: [{ clients: [bakery] }, { clients: [{ caid: 'A10120' }] }],

  AUDITR: [
    {
      clients: [bakery, caterer],
      ...days,
      auditSection: ['OV_EMP'],
      companyDataGroups: ['OV_GL_COA'],
      employeeDataGroups: ['OV_DIR_DEP'],
      changesMadeBy: ['OV_BY_VNDL'],
      maskBankAccount: 'OV_SUPPRESS',
      sortWithinCompany: 'OV_CHGS_MADE_BY',
      sortWithinEmployees: 'OV_EMP_ID',
      employeeIdentifier: 'OV_CLK_ID',
      groupBy: ['OV_GRP_ORG_STRUCT'],
      maskSsn: 'OV_SUPPRESS',
      subtitle: '',
    },
    { groupBy: ['OV_BY_ORG_LVL'] },
  ],
  GLJSOD: [
    { clients: [bakery], ...days, organizeTransactions: 'CHECK', includeEeName: true },
    { startDateMs: at('2024-11-01'), endDateMs: at('2026-12-31') },
  ],
  PAYSUM: [
    {
      clients: [bakery, caterer],
      ...days,
      reportTotals: ['COMPANY'],
      eachPayrollProcessed: 'showDetails',
      earningsWithSameDescriptionAndRate: 'showTotals',
      groupBy: ['OV_BY_ORG', 'OV_ERN_SEC'],
      maskBankAccount: 'OV_MASK',
      boldAmount: 'OV_CHK_AMT',
      netPayAmountForManualChecks: true,
      checkNumberForNegotiableChecks: false,
      useCustomColumnHeadings: false,
      hoursColumns: [],
      earningsColumns: [],
      otherItemsColumns: [],
      reimbursementsColumns: [],
      employeeDeductionsColumns: [],
    },
    { hoursColumns: ['H-REG'] },
  ],
  JOBCST: [
    {
      clients: [bakery],
      ...days,
      jobs: ['W1', 'W2'],
      additionalSubtotaling: 'OV_SEG_12',
      reportDetailsTotals: 'showTotals',
      hoursDetailsTotals: 'showDetails',
    },
    { jobs: [] },
  ],
  LABDST: [
    {
      clients: [bakery],
      ...days,
      assignments: ['110'],
      locations: ['P110'],
      positions: ['W1'],
      orgUnits: ['111'],
      sortBy: 'OV_EMP_SSN',
    },
    { orgUnits: ['999'] },
  ],
  AGYPAY: [
    {
      clients: [bakery],
      ...days,
      agencies: ['V1'],
      vendors: [],
      earningsAndDeductions: ['Child support'],
      sortBy: 'OV_EMP_SSN',
    },
    { sortBy: 'OV_EMP_IDFR' },
  ],
  WCPREM: [
    {
      clients: [bakery],
      ...days,
      policies: ['WC-0-1'],
      states: ['OHIO'],
      employeeTypes: ['OV_EMPS'],
      employeeAddress: true,
      employeeAnnualWage: false,
      outputFormat: 'XLSX',
    },
    { states: ['KENTUCKY'] },
  ],
};
const optionalFields: Readonly<Record<string, readonly string[]>> = {
  ODGPPS: ['subtitle'],
  AUDITR: ['subtitle'],
  ODNTPD: ['startDateMs', 'endDateMs'],
  RETPD: ['startDateMs', 'endDateMs'],
};

function startSandbox(username = 'admin', sandbox = createSandbox(username)) {
  sandbox.world.setClock('2026-12-25T12:00:00Z');
  const ask = (address: string, method = 'GET', body?: object) =>
    sandbox.fetch(`/reporting-rem/${address}`, {
      method,
      ...(body && { body: JSON.stringify(body) }),
    });
  const submit = (body: object, requestId = 'r1') =>
    ask(`submissions?requestId=${requestId}`, 'POST', body);
  const read = async (...request: Parameters<typeof ask>) => {
    const answer = await ask(...request);
    return answer.json();
  };
  const inputs = (report: string, query = 'caid=A10071'): Promise<ReportInputs> =>
    read(`inputs/${report}?${query}`);
  /** Returns the runs of a report. Moves the clock forward first, so that they are finished. */
  const runsOf = async (report: string, caid = 'A10071'): Promise<ReportResult[]> => {
    sandbox.world.advanceClock(9000);
    return read(`reports/${report}/results?caid=${caid}`);
  };
  const signInAs = (other: string) => {
    sandbox.world.sessions.get(username)!.user = userNamed(sandbox, other);
  };
  const fileOf = async ({ id }: ReportResult) => {
    const answer = await ask(`results/files?id=${id}`);
    expect(answer.status).toBe(200);
    return new Uint8Array(await answer.arrayBuffer());
  };
  return { ...sandbox, ask, read, submit, inputs, runsOf, fileOf, signInAs };
}
const userNamed = ({ world }: Pick<Sandbox, 'world'>, username: string) =>
  world.users.find((user) => user.username === username)!;
/** Returns the name of the field because of which the service refuses the options. */
const refusedField = async (answer: Response) => {
  expect(answer.status).toBe(400);
  const { reason } = await answer.json();
  return /^"(\w+)"/.exec(reason)?.[1];
};

describe.each(Object.entries(formOptions))('%s', (renditionId, [options, wrong]) => {
  const submission = { renditionId, reportName: 'For the bank', ...options } as ReportSubmission;

  test('The service accepts the options that the report’s form sends, and nothing else', async () => {
    const { submit, runsOf, fileOf } = startSandbox();
    const accepted = await submit(submission);
    expect(accepted.status).toBe(200);
    const [run] = await runsOf(renditionId, submission.clients[0]!.caid);
    expect(run!.customInfo?.name).toBe('For the bank');
    // The run of this report fails.
    if (renditionId !== 'CMPRPT') {
      const file = await fileOf(run!);
      expect(file.length).toBeGreaterThan(0);
    }

    const withUnknownField = await submit({ ...submission, color: 'red' });
    expect(await refusedField(withUnknownField)).toBe('color');
    const withWrongValue = await submit({ ...submission, ...wrong });
    expect(await refusedField(withWrongValue)).toBe(Object.keys(wrong).at(-1));

    for (const name of Object.keys(submission)) {
      const { [name]: _, ...others } = submission;
      const answer = await submit(others);
      if (optionalFields[renditionId]?.includes(name)) expect(answer.status, name).toBe(200);
      else expect(await refusedField(answer)).toBe(name);
    }
  });
});

test('A report for a single day covers that day, whatever end date is sent', async () => {
  const { submit, runsOf } = startSandbox();
  const [options] = formOptions['SGLDAY']!;
  await submit({ renditionId: 'SGLDAY', reportName: 'Staff', ...options });
  const [run] = await runsOf('SGLDAY');
  expect(run!.startDateMs).toEqual(at('2026-12-01'));
  expect(run!.endDateMs).toEqual(at('2026-12-01'));
});

test('The report of ledger accounts has its own service call, which checks the user and the companies', async () => {
  const sandbox = startSandbox();
  const { ask, runsOf } = sandbox;
  const { guid } = userNamed(sandbox, 'admin');
  const record = {
    companyId: '0071 4482',
    companyIds: ['0071 4482', '0088 1720'],
    userGuid: guid,
    reportName: 'Accounts',
    subtitle: '2026',
  };
  const submit = (body: object) => ask('glad?requestId=g1', 'POST', body);
  const byOtherUser = await submit({ ...record, userGuid: 'guid-of-somebody' });
  expect(await refusedField(byOtherUser)).toBe('userGuid');
  const ofOtherCompany = await submit({ ...record, companyIds: ['0120 3306'] });
  expect(await refusedField(ofOtherCompany)).toBe('companyIds');
  await submit(record);
  expect(await runsOf('GLAD', 'A10088')).toEqual([
    expect.objectContaining({ clientIds: record.companyIds, hasFiles: true }),
  ]);
});

test('A report file shows the chosen dates and companies, and lists the other options at the top', async () => {
  const { submit, runsOf, fileOf } = startSandbox('group');
  const quarter = {
    startDateMs: at('2026-07-01'),
    endDateMs: at('2026-09-30'),
    dateType: 'RANGE',
    dateRangeType: 'OV_PREV_QTR',
  };
  const clients = [{ caid: 'A10150' }, { caid: 'A10121' }];
  const options = { ...quarter, clients, outputFormat: 'CSV', layoutId: 'DETAILED' };
  await submit({ renditionId: 'RNGRPT', reportName: 'For the bank', ...options });
  const [run] = await runsOf('RNGRPT', 'A10150');
  expect(run).toMatchObject({
    customInfo: { name: 'For the bank', reportStatus: 'COMPLETE' },
    fileFormat: 'CSV',
  });
  const lines = strFromU8(await fileOf(run!)).split('\r\n');
  const table = lines.findIndex((line) => line.includes('"Gross pay"'));
  expect(lines.slice(0, table)).toEqual([
    '"For the bank"',
    '"2026-07-01 – 2026-09-30"',
    '"Heron Bay Dental, Larkspur Ashland"',
    '"Layout: With job and department"',
  ]);
  const rows = lines.slice(table + 1);
  const paydays = uniq(rows.map((row) => /\d{4}-\d\d-\d\d/.exec(row)![0])).sort();
  expect(paydays.length).toBeGreaterThanOrEqual(6);
  expect(paydays[0]! >= '2026-07-01').toBe(true);
  expect(paydays.at(-1)! <= '2026-09-30').toBe(true);
});

test('Earnings by employee have one row per employee, whatever the number of paydays', () => {
  const sandbox = startSandbox();
  const { world } = sandbox;
  const user = userNamed(sandbox, 'admin');
  const company = world.company('A10071')!;
  const sheetOf = (renditionId: string) => {
    const options = { renditionId, reportName: '', clients: [bakery], ...days, ...file };
    const report = reportsOf({ world, user }, company).find(({ id }) => id === renditionId)!;
    const visibleWeids = new Set(['W1000', 'W1001']);
    return sheetWith({ world, user, language: 'en' }, report, options, () => visibleWeids);
  };
  const byPayday = sheetOf('RNGRPT');
  const byEmployee = sheetOf('ODESRT');
  const grossOf = ({ columns, rows }: typeof byEmployee) =>
    sumBy(rows, (row) => Number(row[columns.indexOf('Gross pay')]));
  expect(byPayday.rows.length).toBeGreaterThan(2);
  expect(byEmployee.rows.map(([name]) => name)).toEqual(['Alvarez, Marisol', 'Bennett, Cole']);
  expect(grossOf(byEmployee)).toBeCloseTo(grossOf(byPayday));
});

test('A report is grouped with totals, and shows tax IDs only as far as its reader may see them', () => {
  const sandbox = startSandbox();
  const { world } = sandbox;
  const options = {
    renditionId: 'ODPR13',
    reportName: '',
    clients: [bakery],
    ...days,
    ...person,
    groupBy: ['OV_BY_ORG_LVL', 'OV_INC_TTLS'],
    maskSsn: 'OV_UNMASK',
  };
  const company = world.company('A10071')!;
  const sheetFor = (username: string) => {
    const user = userNamed(sandbox, username);
    const report = reportsOf({ world, user }, company).find(({ id }) => id === 'ODPR13')!;
    const everybody = new Set(company.people.map(({ weid }) => weid));
    return sheetWith({ world, user, language: 'en' }, report, options, () => everybody);
  };
  const { columns, rows } = sheetFor('admin');
  const departmentOf = (row: (typeof rows)[number]) => row[columns.indexOf('Department')];
  const hoursOf = (row: (typeof rows)[number]) => Number(row[columns.indexOf('Hours')]);
  const bakers = rows.filter((row) => departmentOf(row) === 'Bakery');
  const total = rows.find((row) => row.includes('Total: Bakery'))!;
  expect(hoursOf(total)).toBe(sumBy(bakers, hoursOf));
  expect(rows.indexOf(total)).toBe(rows.lastIndexOf(bakers.at(-1)!) + 1);

  const taxIdShownTo = (username: string) => {
    const sheet = sheetFor(username);
    return sheet.rows.find((row) => row.includes('Alvarez, Marisol'))!.at(-1);
  };
  expect(taxIdShownTo('admin')).toBe('987-65-2300');
  expect(taxIdShownTo('advisor')).toBe('***-**-2300');
  expect(taxIdShownTo('bookkeeper')).toBe('***-**-****');
});

test('A payroll is included in reports as soon as it is submitted', () => {
  const sandbox = startSandbox();
  const { world } = sandbox;
  const user = userNamed(sandbox, 'admin');
  const company = world.company('A10071')!;
  const report = reportsOf({ world, user }, company).find(({ id }) => id === 'ODPR13')!;
  const book = world.book('payroll', company);
  const openPayPeriod = book.payPeriods.find(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
  )!;
  const payday = at(openPayPeriod.checkDate.day);
  const options = {
    renditionId: 'ODPR13',
    reportName: '',
    clients: [bakery],
    ...days,
    startDateMs: payday,
    endDateMs: payday,
    ...person,
  };
  const reportRows = () => {
    const visibleWeids = new Set(['W1000']);
    return sheetWith({ world, user, language: 'en' }, report, options, () => visibleWeids).rows;
  };
  book.payStandard(openPayPeriod, book.payees.get('1')!);
  expect(reportRows()).toEqual([]);
  openPayPeriod.payPeriodStatusType.id = 'SUBMITTED';
  expect(reportRows()).toHaveLength(1);
});

test('The options chosen last are offered again, by user and report or by preset', async () => {
  const { ask, read, submit, inputs, signInAs } = startSandbox();
  const record = {
    renditionId: 'EMPDCF',
    reportName: 'Bakers',
    clients: [bakery],
    employees: ['W1000'],
    employeeStatus: ['OV_TERM'],
    ...file,
  };
  const { presetId } = await read('presets?requestId=p1', 'POST', record);
  expect(await read('presets?requestId=p1', 'POST', record)).toEqual({ presetId });
  await submit({ ...record, reportName: 'All', employees: ['ALL'], layoutId: 'DETAILED' });
  const last = {
    reportNameValue: 'All',
    employeesValue: ['ALL'],
    employeeStatusValue: ['OV_TERM'],
    layoutId: 'DETAILED',
  };
  expect(await inputs('EMPDCF')).toMatchObject(last);
  expect(await inputs('EMPDCF', `caid=A10071&presetId=${presetId}`)).toMatchObject({
    reportNameValue: 'Bakers',
    employeesValue: ['W1000'],
  });
  // The chosen employee works for another company.
  expect(await inputs('EMPDCF', `caid=A10088&presetId=${presetId}`)).not.toHaveProperty(
    'employeesValue',
  );

  signInAs('cbennett');
  expect(await inputs('EMPDCF')).toMatchObject({ reportNameValue: 'Employee data file' });
  const ofOtherUser = await ask(`inputs/EMPDCF?presetId=${presetId}`);
  expect(ofOtherUser.status).toBe(404);

  signInAs('staff');
  await submit({ ...record, reportName: 'For the bakery' });
  expect(await inputs('EMPDCF')).toMatchObject({ reportNameValue: 'For the bakery' });
  expect(await inputs('EMPDCF', 'caid=A10150')).toMatchObject({
    reportNameValue: 'Employee data file',
  });
});

test('A report run takes some seconds, and repeating the same request doesn’t run it again', async () => {
  const { ask, read, submit, runsOf } = startSandbox();
  await submit({ renditionId: 'HRHNBD', reportName: '', clients: [bakery] });
  await submit({ renditionId: 'HRHNBD', reportName: '', clients: [bakery] });
  const [running] = await read('reports/HRHNBD/results?caid=A10071');
  expect(running.customInfo).toMatchObject({
    name: 'Work anniversaries',
    reportStatus: 'PROCESSING',
  });
  expect(await runsOf('HRHNBD')).toEqual([
    expect.objectContaining({ id: running.id, hasFiles: true }),
  ]);
  await submit({ renditionId: 'CMPRPT', reportName: '', clients: [bakery] }, 'r2');
  const [failed] = await runsOf('CMPRPT');
  expect(failed!.customInfo?.reportStatus).toBe('ERROR');
  const deletion = await ask(`results?id=${running.id}`, 'DELETE');
  expect(deletion.status).toBe(204);
  expect(await runsOf('HRHNBD')).toEqual([]);
});

test('A report for two companies is only visible to users who may see it for both', async () => {
  const { ask, submit, runsOf, signInAs } = startSandbox();
  await submit({ renditionId: 'ODGPPS', reportName: 'Both', clients: [bakery, caterer], ...days });
  const names = async () => {
    const runs = await runsOf('ODGPPS');
    return runs.map(({ customInfo }) => customInfo?.name);
  };
  expect(await names()).toContain('Both');
  const runs = await runsOf('ODGPPS');
  const both = runs.find(({ customInfo }) => customInfo?.name === 'Both')!;
  const { headers } = await ask(`results/files?id=${both.id}`);
  expect(fileNameIn(headers.get('content-disposition')!)).toContain('Both 2 companies');
  // The advisor may not see the pay of this company.
  signInAs('advisor');
  expect(await names()).not.toContain('Both');
  const ofHiddenCompany = { renditionId: 'ODGPPS', reportName: '', clients: [caterer], ...days };
  expect(await refusedField(await submit(ofHiddenCompany, 'r2'))).toBe('clients');
});
