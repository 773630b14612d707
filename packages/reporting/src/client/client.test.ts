import { fillRegistry } from '@vandrel/framework/page';
import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, onTestFinished, test } from 'vitest';
import { liveReports } from './client';

test.each([
  [{}, 4],
  [{ versions: { liveReportsTemplate: 7 } }, 7],
])('templates of several reports are asked for once, in the version that the registry names', async (registry, version) => {
  const { fetch } = signIn('admin');
  fillRegistry(registry);
  onTestFinished(() => fillRegistry({}));
  const [templates] = await Promise.all([1, 2].map(() => liveReports().templates('A10071', ['employeelist', 'hiringandturnover'])));
  expect(templates!.map(({ templateId }) => templateId)).toContain('HRC_HiringTurnoverRecent');
  const asked = fetch.mock.calls.map(([address]) => `${address}`).filter((address) => address.includes('/templates'));
  const query = `reportType=employeelist&reportType=hiringandturnover&lob=HRC&version=${version}&templateType=LOB_TEMPLATES&qelCaid=A10071`;
  expect(asked).toEqual([expect.stringContaining(`?${query}`)]);
});

test('what has failed is asked for again', async () => {
  const { conditions } = signIn('admin');
  conditions.add({ address: '/summary', status: 403, times: 1 });
  await expect(liveReports().recentTurnover('A10071')).rejects.toThrow();
  expect(await liveReports().recentTurnover('A10071')).toMatchObject({ endingHeadcount: 24 });
});

test.each([
  ['an average that is empty', { content: [{ avg: null }] }, undefined],
  ['no rows', { content: [] }, undefined],
])('%s is no figure', async (_, body, found) => {
  const { conditions } = signIn('admin');
  conditions.add({ address: '/summary', body });
  expect(await liveReports().averageAge('A10071')).toBe(found);
});

test('a page to sign in is no company without figures', async () => {
  const { conditions } = signIn('admin');
  conditions.add({ address: '/summary', body: '<h1>Sign in</h1>' });
  await expect(liveReports().yearOfTurnover('A10071')).rejects.toThrow();
});
