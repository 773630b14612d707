import { createSandbox } from '@vandrel/sandbox';
import { expect, test } from 'vitest';
import type {
  AnalyticsGroups,
  PackageFolder,
  ReportArtifact,
  ReportResult,
  SetContents,
} from '../src/data/records';

function startSandbox(username = 'admin') {
  const sandbox = createSandbox(username);
  const { world, fetch } = sandbox;
  const ask = (address: string, method = 'GET', body?: object) =>
    fetch(`/reporting-rem/${address}`, { method, ...(body && { body: JSON.stringify(body) }) });
  const contents = async (id: string, query = 'caid=A10071'): Promise<SetContents> =>
    (await ask(`sets/${id}/results?${query}`)).json();
  const names = async (): Promise<string[]> =>
    ((await (await ask('reports?caid=A10071')).json()) as ReportArtifact[])
      .filter(({ artifactType }) => artifactType === 'SET')
      .map(({ name }) => name);
  const become = (other: string) => {
    world.sessions.get(username)!.user = world.users.find((user) => user.username === other)!;
  };
  const wait = () => world.advanceClock(9000);
  return { ...sandbox, ask, contents, names, become, wait };
}

test('A set has the latest results of its reports, each with its own options, and live reports', async () => {
  const { ask, contents, names, wait } = startSandbox();
  const preset = async (reportName: string) => {
    const options = {
      renditionId: 'CEDDTC',
      reportName,
      clients: [{ caid: 'A10071' }],
      outputFormat: 'CSV',
    };
    return (await (await ask(`presets?requestId=${reportName}`, 'POST', options)).json()).presetId;
  };
  const presetIds = [await preset('One'), await preset('Two')];
  const create = () =>
    ask('sets?requestId=s1', 'POST', {
      name: ' For the bank ',
      reportIds: ['ODPR13'],
      templateIds: ['4103'],
    });
  const { id } = await (await create()).json();
  expect((await (await create()).json()).id).toBe(id);
  expect((await names()).filter((name) => name === 'For the bank')).toHaveLength(1);

  const add = () =>
    ask(`sets/${id}/entries?requestId=e1`, 'POST', { reportIds: ['GLAD'], presetIds });
  expect((await add()).status).toBe(204);
  expect((await add()).status).toBe(204);
  wait();
  const { reportResults = [], liveReportTemplates } = await contents(id);
  const results = reportResults as ReportResult[];
  expect(results.map(({ reportId, presetId, hasFiles }) => [reportId, presetId, hasFiles])).toEqual(
    [
      ['ODPR13', undefined, true],
      ['GLAD', undefined, false],
      ...presetIds.map((presetId) => ['CEDDTC', presetId, true]),
    ],
  );
  expect(results[1]!.runDate).toBeNull();
  expect(liveReportTemplates).toEqual([
    expect.objectContaining({ id: '4103', liveReportInfo: { name: 'Employees' } }),
  ]);

  for (const entry of ['ODPR13', '4103', presetIds[0]])
    expect((await ask(`sets/${id}/entries/${entry}`, 'DELETE')).status).toBe(204);
  expect((await contents(id)).reportResults).toHaveLength(2);
  expect((await contents(id)).liveReportTemplates).toEqual([]);
  expect((await ask(`sets/${id}`, 'PATCH', { name: 'x'.repeat(101) })).status).toBe(400);
  expect((await ask(`sets/${id}`, 'PATCH', { name: 'Bank' })).status).toBe(204);
  expect(await names()).toContain('Bank');
});

test('An entry in a set shows its latest run with its options, even if a colleague ran it', async () => {
  const { ask, contents, become, wait } = startSandbox();
  const options = {
    renditionId: 'CEDDTC',
    reportName: 'First',
    clients: [{ caid: 'A10071' }],
    outputFormat: 'CSV',
  };
  const { presetId } = await (await ask('presets?requestId=p1', 'POST', options)).json();
  const { id } = await (
    await ask('sets?requestId=s1', 'POST', { name: 'Bank', reportIds: [], presetIds: [presetId] })
  ).json();
  become('cbennett');
  wait();
  const again = { ...options, reportName: 'Again', outputFormat: 'XLSX' };
  expect((await ask(`submissions?requestId=r1&presetId=${presetId}`, 'POST', again)).status).toBe(
    200,
  );
  wait();
  const [latest, ...others] = (await contents(id)).reportResults!;
  expect(latest).toMatchObject({
    presetId,
    customInfo: { name: 'Again' },
    fileFormat: 'XLSX',
    hasFiles: true,
  });
  expect(others).toEqual([]);
  expect(await (await ask(`inputs/CEDDTC?caid=A10071&presetId=${presetId}`)).json()).toMatchObject({
    reportNameValue: 'Again',
  });
  become('group');
  expect((await ask(`submissions?requestId=r2&presetId=${presetId}`, 'POST', again)).status).toBe(
    400,
  );
});

test('A set that a colleague has deleted can’t be opened or changed any more', async () => {
  const { ask, names, become } = startSandbox();
  become('cbennett');
  expect((await ask('sets/SET-1', 'DELETE')).status).toBe(204);
  become('admin');
  expect(await names()).not.toContain('Month end');
  const answers = [
    ask('sets/SET-1/results?caid=A10071'),
    ask('sets/SET-1', 'PATCH', { name: 'Mine' }),
    ask('sets/SET-1/entries?requestId=e1', 'POST', { reportIds: ['GLAD'] }),
  ];
  const results = await Promise.all(answers);
  expect(results.map(({ status }) => status)).toEqual([404, 404, 404]);
});

test('The firm’s payday set has report files for three dates', async () => {
  const { ask } = startSandbox();
  const { reportResults } = await (
    await ask('packages/results?caid=A10071&caid=A10088', 'POST', [
      { packageId: 'SET-PAYDAY', ns: 'com.vandrel.reporting.dto.PackageFolderV2' },
    ])
  ).json();
  const folders = (reportResults as PackageFolder[]).filter(({ caids }) => caids[0] === 'A10071');
  const days = folders.map(({ date: { year, month, date } }) => Date.UTC(year, month - 1, date));
  expect(days).toEqual(days.toSorted((one, other) => other - one));
  expect(new Set(days).size).toBe(3);
  for (const { childReports } of folders) {
    expect(childReports.length).toBeGreaterThan(0);
    const query = childReports.map(({ id }) => `id=${id}`).join('&');
    expect((await ask(`results/files?${query}`)).status).toBe(200);
  }
});

test('Company insights return groups of companies, and only companies that the user has access to', async () => {
  const { ask, world } = startSandbox('group');
  const ceids = ['A10120', 'A10121', 'A10150', 'A10071'].map((caid) => world.company(caid)!.ceid);
  const { content } = await (await ask('analytics/groups', 'POST', { ceids })).json();
  const found: AnalyticsGroups = content[0];
  expect(found.tenantDetailsByCeidList?.map(({ ceid }) => ceid)).toEqual(ceids.slice(0, 3));
  expect(found.enterpriseGroupDetailsList).toEqual([
    expect.objectContaining({ ceids: ceids.slice(0, 2) }),
  ]);
});
