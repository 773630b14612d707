import { addDays, dayOf } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, test } from 'vitest';
import { taskNames } from '../src/codes';
import { answerWithMessageIds } from './answer-with-message-ids';

const sandbox = sandboxPerTest('owner');
beforeEach(() => {
  sandbox.world.setClock('2027-01-12T17:00:00Z');
});

const caid = 'A10170';
const ask = (address: string, sent?: object, username = 'owner') =>
  answerWithMessageIds(sandbox.ask(username, address, sent));
const clientPath = `/onboarding-rem/copl/onboarding-clients/${caid}`;
const historyPath = `/prior-payroll-rem/company/${caid}`;

async function complete(types: readonly string[], username = 'owner') {
  const { content } = await ask(`GET ${clientPath}/company-tasks?type=${types.join()}`);
  const patches = [{ op: 'replace', path: '/status', value: 'COMPLETED' }];
  for (const type of types) {
    const { id } = content.find((task: any) => task.type === type && task.status !== 'COMPLETED');
    expect(
      await ask(`PATCH ${clientPath}/company-tasks`, [{ companyTaskId: id, patches }], username),
    ).toMatchObject({ status: 204 });
  }
}

test('A client that has submitted its setup has payroll on the chosen pay schedule', async () => {
  await complete([
    taskNames.firstSteps,
    taskNames.generalInformation,
    taskNames.legalInformation,
    taskNames.bankAccount,
    taskNames.mainContact,
    taskNames.peopleFirstSteps,
    taskNames.paySchedule,
    taskNames.workers,
    taskNames.taxFirstSteps,
  ]);
  const company = sandbox.world.company(caid)!;
  const payday = addDays(dayOf(sandbox.world.now()), 10);
  const schedule = {
    frequency: 'WEEKLY',
    checkDateAdjustment: 'BEFORE',
    scheduleDetails: [
      { cycleNumber: 1, initialStartDate: addDays(payday, -9), initialCalculatedCheckDate: payday },
    ],
  };
  const schedules = `/payroll-rem/payroll/${caid}`;
  await ask(`POST ${schedules}/payfrequencies?frequency=WEEKLY`);
  const { content } = await ask(`POST ${schedules}/payschedules`, schedule);
  await ask(`POST ${schedules}/appointmentrules`, { payScheduleId: content.scheduleId });
  expect((await ask(`GET ${clientPath}/first-check-date`)).content).toEqual({
    firstCheckDate: payday,
  });

  const payPeriods = '/payroll-rem/payperiods?cltacctnbrs=0170%206013';
  expect(await ask(`GET ${payPeriods}`)).toMatchObject({ status: 403 });
  const loadProgress = async () => (await ask(`GET ${clientPath}/progress`)).content;
  const cook = {
    workerType: 'EMPLOYEE',
    firstName: 'Marco',
    lastName: 'Bianchi',
    jobTitle: 'Cook',
    hireDate: payday,
    requestId: '1',
  };
  await ask(`POST /party-rem/companies/${caid}/workers`, cook);
  // The owners have no pay, and the payroll doesn't include them.
  expect(await loadProgress()).toMatchObject({
    withoutPay: ['Odile Quince', 'Sam Rye', 'Marco Bianchi'],
  });
  await complete([taskNames.federalFiling]);
  await complete([taskNames.paySchedule, taskNames.companyReview], 'staff');
  expect(sandbox.world.outbox).toMatchObject([
    { to: 'odile.quince@example.com', subject: 'Quince & Rye is ready to sign' },
  ]);
  await ask(`POST ${clientPath}/signatory`, {
    caid,
    authorizedSignatory: true,
    title: 'Owner',
    contactId: '10170-P1',
  });
  // The second request creates no second documents.
  for (const _ of [1, 2]) await ask(`PUT ${clientPath}/document-tasks`);
  const filed = sandbox.world.book('documents', company).documents.map(({ baseName }) => baseName);
  expect(filed.filter((name) => name === 'Service agreement')).toHaveLength(1);
  await complete([
    taskNames.signatory,
    taskNames.documents,
    taskNames.serviceAgreement,
    taskNames.recommended,
  ]);
  expect(await loadProgress()).toMatchObject({ runsPayroll: false });
  await ask(`POST /onboarding-rem/submission/${caid}?cltAcctNbr=0170%206013`, {});
  sandbox.world.setClock('2027-01-12T17:01:00Z');
  expect(await loadProgress()).toMatchObject({ runsPayroll: true });
  expect(company.products).toEqual(['PAYROLL']);
  const answer = await sandbox.ask('owner', `GET ${payPeriods}`);
  const { data } = await answer.json();
  const period = (date: number) => ({
    payPeriodStatusType: { id: 'INITIAL' },
    checkDate: { date },
  });
  expect(data).toMatchObject([period(22), period(29), period(5)]);

  // Missing pay can be entered before the employee's first day.
  const { insights } = (await ask(`GET /intelligentpayroll-rem/insights/${caid}`)).content;
  const { workers } = (await ask(`GET /intelligentpayroll-rem/insights/${caid}/workers`)).content;
  const firstNameOf = (insight: any) =>
    workers.find(({ weid }: any) => weid === insight.weid).firstName;
  expect(insights.map(firstNameOf)).toEqual(['Odile', 'Sam', 'Marco']);

  // A page that is still open doesn't know about the change, and can still save.
  const post = (address: string) => sandbox.fetch(address, { method: 'POST' });
  const saveFrequency = () => post(`${schedules}/payfrequencies?frequency=WEEKLY`);
  expect(await saveFrequency()).toMatchObject({ status: 200 });
  const reloaded = await post('/landing_remote/do/json/applicationRemote/load');
  expect(await reloaded.text()).toContain('"platform":"CA","caid":"A10170"');
  expect(await saveFrequency()).toMatchObject({ status: 423 });
});

test('A client that moves to another state during setup gets its deliveries, documents and taxes there', async () => {
  const company = sandbox.world.company(caid)!;
  const { deliveries, taxes } = sandbox.world.book('company', company);
  const address = {
    addressLine1: '1600 Wynkoop Street',
    city: 'Denver',
    countrySubdivision: 'CO',
    countryCodeISO: 'US',
  };
  const value = { ...address, usPostalCodeComponents: { zip: '80202' } };
  const jsonPatch = [{ op: 'replace', path: '/postalAddresses/0', value }];
  await ask(`PATCH /company-rem/${caid}/clientdemographics/client`, [{ ceid: 'E0170', jsonPatch }]);
  expect(deliveries.find('12')!.deliveryAddress.postalAddress).toMatchObject({
    address1: '1600 Wynkoop Street',
    city: 'Denver',
  });

  const { taxSummaryGroupList = [] } = taxes.summary();
  const taxesOfOhio = taxSummaryGroupList.find(({ summaryName }) => summaryName === 'Ohio')!;
  taxes.remove(taxesOfOhio.pkList as string[]);
  const names = sandbox.world.book('onboarding', company).signing.documents.map(({ name }) => name);
  expect(names).toEqual([
    'Service agreement',
    'Colorado: tax payments',
    'Colorado: paper checks',
    'Colorado: state unemployment service',
  ]);

  const cook = {
    workerType: 'EMPLOYEE',
    firstName: 'José',
    lastName: 'Ruiz',
    jobTitle: 'Cook',
    hireDate: '2027-01-20',
    requestId: '1',
  };
  const { weid } = (await ask(`POST /party-rem/companies/${caid}/workers`, cook)).content;
  const payee = [...sandbox.world.book('payroll', company).payees.values()].find(
    ({ person }) => person?.weid === weid,
  )!;
  expect(payee.state).toBe('COLORADO');
  const companyLocation = {
    locationName: 'Café',
    address: {
      ...address,
      addressLine1: '4 Canyon Road',
      city: 'Santa Fe',
      countrySubdivision: 'US-NM',
      postalCode: '87501',
    },
  };
  const places = `/company-rem/${caid}/locations`;
  const { companyLocation: cafe } = await ask(`POST ${places}`, {
    companyLocation,
    skipAddressCleanse: true,
  });
  const { workers } = await ask(`GET ${places}/workers`);
  expect(workers.map(({ name }: any) => name)).toContain('José Ruiz');
  await ask(`POST ${places}/${cafe.primaryId.entityKey}/workers`, { workerIds: [weid] });
  expect(payee.state).toBe('NEW_MEXICO');
});

test('Only one federal form for wages can be chosen, and an exemption shows among the company’s taxes', async () => {
  const { content: reasons } = await ask(`GET ${clientPath}/futa-exemption/reasons`);
  expect(
    await ask(`PUT ${clientPath}/federal-filing`, { needsToFile941: true, needsToFile944: true }),
  ).toMatchObject({ ids: ['SETUP311'] });
  expect((await ask(`GET ${clientPath}/federal-filing`)).content).toBeUndefined();
  const filing = {
    needsToFile940: false,
    needsToFile941: true,
    needsToFile944: false,
    fileYear941: 2027,
  };
  await ask(`PUT ${clientPath}/federal-filing`, filing);
  expect((await ask(`GET ${clientPath}/federal-filing`)).content).toEqual(filing);

  const loadExemptReason = async () => {
    const read = async (what: 'Summary' | 'Detail', sent: object) =>
      sandbox.jsonOf(
        'owner',
        `POST /company-rem/client-tax/loadClientTax${what}Data?caid=${caid}`,
        sent,
      );
    const { taxSummaryGroupList } = await read('Summary', { asOfDate: null });
    const { pkList } = taxSummaryGroupList.find(({ summaryName }: any) =>
      /federal/i.test(summaryName),
    );
    const { taxInfoGroup } = await read('Detail', { pkList: pkList.split(',') });
    return taxInfoGroup.federalTaxInfoGroup.federalUnemployment.exemptReasonDescription;
  };
  expect(await ask(`PUT ${clientPath}/futa-exemption`, { isExempt: true })).toMatchObject({
    ids: ['SETUP312'],
  });
  await ask(`PUT ${clientPath}/futa-exemption`, { isExempt: true, reason: reasons[1] });
  expect(await loadExemptReason()).toBe(reasons[1].exemptReasonName);
  await ask(`PUT ${clientPath}/futa-exemption`, { isExempt: false });
  expect(await loadExemptReason()).toBeUndefined();
});

async function upload(name: string, categories: string[]) {
  const body = new FormData();
  body.set('file', new File([name], name));
  for (const category of categories) body.append('categoryType', category);
  const answer = await sandbox.fetch(`${historyPath}/files`, { method: 'POST', body });
  const { messages = [] } = await answer.json();
  return {
    status: answer.status,
    messageIds: messages.map(({ messageId }: any) => messageId).filter(Boolean),
  };
}

test('Only readable files of earlier payrolls are stored, and the firm reviews them once all are there', async () => {
  const loadStatus = async () => (await ask(`GET ${historyPath}/status`)).content;
  const option = { option: 'USE_CURRENT_YEAR', quarterStartDate: '2027-01-01', quarter: 1 };
  expect(
    await ask(`PUT ${historyPath}/payhistoryoptions`, { ...option, quarter: 2 }),
  ).toMatchObject({
    ids: ['SETUP323'],
  });
  expect(
    await ask(`PUT ${historyPath}/payhistoryoptions`, { option: 'BEGIN_NEXT_YEAR' }),
  ).toMatchObject({ ids: ['SETUP322'] });
  await ask(`PUT ${historyPath}/payhistoryoptions`, option);
  const { content: groups } = await ask(`GET ${historyPath}/categories`);
  const [payrolls, taxes] = groups.map(({ categories }: any) =>
    categories.map(({ categoryType }: any) => categoryType),
  );
  expect(await upload('Wages.csv', payrolls)).toMatchObject({ status: 200 });
  expect(await upload('infected.pdf', payrolls)).toEqual({ status: 422, messageIds: [] });
  expect(await upload('run.exe', payrolls)).toEqual({ status: 422, messageIds: ['SETUP326'] });
  expect(await upload('Taxes.pdf', ['NOTHING'])).toEqual({
    status: 422,
    messageIds: ['SETUP327'],
  });
  expect(await loadStatus()).toMatchObject({
    isUnderReview: false,
    isComplete: false,
    hasPaidPeople: true,
  });
  await upload('Taxes.pdf', taxes);
  expect(await loadStatus()).toMatchObject({ isUnderReview: true, isComplete: false });
  sandbox.world.setClock('2027-01-12T19:00:00Z');
  expect(await loadStatus()).toMatchObject({ isUnderReview: false, isComplete: true });
  const { content: files } = await ask(`GET ${historyPath}/files`);
  expect(files.map(({ name }: any) => name)).toEqual(['Wages.csv', 'Taxes.pdf']);
});

test('The download link of an example file expires', async () => {
  const { content: groups } = await ask(`GET ${historyPath}/categories`);
  const { fileKey } = groups[0].categories[0].exampleFiles[0];
  const { downloadLink } = await ask(`GET ${historyPath}/examples/${fileKey}`);
  const download = () => sandbox.fetch(downloadLink);
  expect(await download()).toMatchObject({ status: 200 });
  sandbox.world.setClock('2027-01-12T18:00:00Z');
  expect(await download()).toMatchObject({ status: 403 });
});
