import { createSandbox } from '@vandrel/sandbox';
import { expect, test } from 'vitest';
import type { LiveReportRows } from '../src/records/records';

async function rowsOf(username: string, id: string, caid = 'A10071') {
  const { fetch } = createSandbox(username);
  const answer = await fetch(`/livereports-rem/internal/templates/${id}/rows?qelCaid=${caid}`);
  const { content = [] } = await answer.json();
  return { status: answer.status, report: content[0] as LiveReportRows };
}

test.each([
  ['4100', 1, 'people who were hired or have left lately'],
  ['4102', 24, 'people who work for the company'],
  ['4103', 24, 'people who work for the company'],
  ['4104', 22, 'employees, without contractors'],
])('The live report %s has %i rows, which show %s', async (id, count) => {
  const { report } = await rowsOf('admin', id);
  expect(report.rows).toHaveLength(count);
  const columnIds = report.columns!.map(({ id }) => id);
  for (const { weid, cells } of report.rows) {
    expect(weid).toMatch(/^W\d+$/);
    expect(columnIds).toEqual(expect.arrayContaining(Object.keys(cells!)));
  }
});

test('A supervisor sees only her own employees, and a company without live reports gets a 403 error', async () => {
  const { report } = await rowsOf('supervisor', '4102');
  const departments = new Set(report.rows.map(({ cells }) => cells?.['department']));
  expect([...departments]).toEqual(['Bakery']);
  expect((await rowsOf('admin', '4102', 'A10088')).status).toBe(403);
});
