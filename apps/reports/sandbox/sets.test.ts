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
  const read = async (...request: Parameters<typeof ask>) => {
    const answer = await ask(...request);
    return answer.json();
  };
  const statusOf = async (...request: Parameters<typeof ask>) => {
    const answer = await ask(...request);
    return answer.status;
  };
  const contents = (id: string): Promise<SetContents> => read(`sets/${id}/results?caid=A10071`);
  const setNames = async () => {
    const reports: ReportArtifact[] = await read('reports?caid=A10071');
    return reports.filter(({ artifactType }) => artifactType === 'SET').map(({ name }) => name);
  };
  const signInAs = (other: string) => {
    world.sessions.get(username)!.user = world.users.find((user) => user.username === other)!;
  };
  const waitForRuns = () => world.advanceClock(9000);
  return { ...sandbox, ask, read, statusOf, contents, setNames, signInAs, waitForRuns };
}

test('A set has the latest results of its reports, each with its own options, and live reports', async () => {
  const { read, statusOf, contents, setNames, waitForRuns } = startSandbox();
  const savePreset = async (reportName: string) => {
    const options = {
      renditionId: 'CEDDTC',
      reportName,
      clients: [{ caid: 'A10071' }],
      outputFormat: 'CSV',
    };
    const { presetId } = await read(`presets?requestId=${reportName}`, 'POST', options);
    return presetId;
  };
  const presetIds = [await savePreset('One'), await savePreset('Two')];
  const newSet = { name: ' For the bank ', reportIds: ['ODPR13'], templateIds: ['4103'] };
  const { id } = await read('sets?requestId=s1', 'POST', newSet);
  const repeated = await read('sets?requestId=s1', 'POST', newSet);
  expect(repeated.id).toBe(id);
  const names = await setNames();
  expect(names.filter((name) => name === 'For the bank')).toHaveLength(1);

  const newEntries = { reportIds: ['GLAD'], presetIds };
  expect(await statusOf(`sets/${id}/entries?requestId=e1`, 'POST', newEntries)).toBe(204);
  expect(await statusOf(`sets/${id}/entries?requestId=e1`, 'POST', newEntries)).toBe(204);
  waitForRuns();
  const { reportResults = [], liveReportTemplates } = await contents(id);
  const results = reportResults as ReportResult[];
  expect(results).toMatchObject([
    { reportId: 'ODPR13', hasFiles: true },
    { reportId: 'GLAD', hasFiles: false, runDate: null },
    ...presetIds.map((presetId) => ({ reportId: 'CEDDTC', presetId, hasFiles: true })),
  ]);
  expect(liveReportTemplates).toEqual([
    expect.objectContaining({ id: '4103', liveReportInfo: { name: 'Employees' } }),
  ]);

  for (const entry of ['ODPR13', '4103', presetIds[0]])
    expect(await statusOf(`sets/${id}/entries/${entry}`, 'DELETE')).toBe(204);
  const left = await contents(id);
  expect(left.reportResults).toHaveLength(2);
  expect(left.liveReportTemplates).toEqual([]);

  expect(await statusOf(`sets/${id}`, 'PATCH', { name: 'x'.repeat(101) })).toBe(400);
  expect(await statusOf(`sets/${id}`, 'PATCH', { name: 'Bank' })).toBe(204);
  expect(await setNames()).toContain('Bank');
});

test('An entry in a set shows its latest run with its options, even if a colleague ran it', async () => {
  const { read, statusOf, contents, signInAs, waitForRuns } = startSandbox();
  const options = {
    renditionId: 'CEDDTC',
    reportName: 'First',
    clients: [{ caid: 'A10071' }],
    outputFormat: 'CSV',
  };
  const { presetId } = await read('presets?requestId=p1', 'POST', options);
  const newSet = { name: 'Bank', reportIds: [], presetIds: [presetId] };
  const { id } = await read('sets?requestId=s1', 'POST', newSet);
  waitForRuns();

  signInAs('cbennett');
  const newOptions = { ...options, reportName: 'Again', outputFormat: 'XLSX' };
  const runAddress = `submissions?presetId=${presetId}&requestId`;
  expect(await statusOf(`${runAddress}=r1`, 'POST', newOptions)).toBe(200);
  waitForRuns();
  const { reportResults = [] } = await contents(id);
  const [latest, ...others] = reportResults;
  expect(latest).toMatchObject({
    presetId,
    customInfo: { name: 'Again' },
    fileFormat: 'XLSX',
    hasFiles: true,
  });
  expect(others).toEqual([]);
  const inputs = await read(`inputs/CEDDTC?caid=A10071&presetId=${presetId}`);
  expect(inputs.reportNameValue).toBe('Again');

  signInAs('group');
  expect(await statusOf(`${runAddress}=r2`, 'POST', newOptions)).toBe(400);
});

test('A set that a colleague has deleted can’t be opened or changed any more', async () => {
  const { statusOf, setNames, signInAs } = startSandbox();
  signInAs('cbennett');
  expect(await statusOf('sets/SET-1', 'DELETE')).toBe(204);

  signInAs('admin');
  expect(await setNames()).not.toContain('Month end');
  expect(await statusOf('sets/SET-1/results?caid=A10071')).toBe(404);
  expect(await statusOf('sets/SET-1', 'PATCH', { name: 'Mine' })).toBe(404);
  const newEntries = { reportIds: ['GLAD'] };
  expect(await statusOf('sets/SET-1/entries?requestId=e1', 'POST', newEntries)).toBe(404);
});

test('The firm’s payday set has report files for three dates', async () => {
  const { read, statusOf } = startSandbox();
  const { reportResults } = await read('packages/results?caid=A10071&caid=A10088', 'POST', [
    { packageId: 'SET-PAYDAY', ns: 'com.vandrel.reporting.dto.PackageFolderV2' },
  ]);
  const folders = (reportResults as PackageFolder[]).filter(({ caids }) => caids[0] === 'A10071');
  const days = folders.map(({ date: { year, month, date } }) => Date.UTC(year, month - 1, date));
  expect(days).toEqual(days.toSorted((one, other) => other - one));
  expect(new Set(days).size).toBe(3);
  for (const { childReports } of folders) {
    expect(childReports.length).toBeGreaterThan(0);
    const query = childReports.map(({ id }) => `id=${id}`).join('&');
    expect(await statusOf(`results/files?${query}`)).toBe(200);
  }
});

test('Company insights return groups of companies, and only companies that the user has access to', async () => {
  const { read, world } = startSandbox('group');
  const ceids = ['A10120', 'A10121', 'A10150', 'A10071'].map((caid) => world.company(caid)!.ceid);
  const { content } = await read('analytics/groups', 'POST', { ceids });
  const groups: AnalyticsGroups = content[0];
  expect(groups.tenantDetailsByCeidList?.map(({ ceid }) => ceid)).toEqual(ceids.slice(0, 3));
  expect(groups.enterpriseGroupDetailsList).toEqual([
    expect.objectContaining({ ceids: ceids.slice(0, 2) }),
  ]);
});
