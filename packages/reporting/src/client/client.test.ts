import { fillRegistry } from '@vandrel/framework/page';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, onTestFinished, test } from 'vitest';
import { liveReports, loadAnalyticsStatus } from './client';

test.each([
  [{}, 4],
  [{ versions: { liveReportsTemplate: 7 } }, 7],
])(
  'Requests the templates of several reports only once, in the version from the registry',
  async (registry, version) => {
    const { fetch } = signInToSandbox('admin');
    fillRegistry(registry);
    onTestFinished(() => fillRegistry({}));
    const load = () => liveReports().templates('A10071', ['employeelist', 'hiringandturnover']);
    const [templates] = await Promise.all([load(), load()]);
    expect(templates.map(({ templateId }) => templateId)).toContain('HRC_HiringTurnoverRecent');
    const requests = fetch.mock.calls
      .map(([address]) => `${address}`)
      .filter((address) => address.includes('/templates'));
    const query = `reportType=employeelist&reportType=hiringandturnover&lob=HRC&version=${version}&templateType=LOB_TEMPLATES&qelCaid=A10071`;
    expect(requests).toEqual([expect.stringContaining(`?${query}`)]);
  },
);

test('The user can rename and delete a view of a live report', async () => {
  const { fetch, conditions } = signInToSandbox('admin');
  const caids = ['A10071', 'A10088'];
  const views = await liveReports().views(caids);
  const own = views.find(({ isOwner }) => isOwner);
  await liveReports().renameView(caids, own!, 'By hire date');
  expect(await liveReports().views(caids, 'employeelist')).toContainEqual({
    ...own,
    name: 'By hire date',
  });
  // A 404 may mean that the service doesn't support this request, so the view may still exist.
  conditions.add({ address: `/templates/${own!.id}`, status: 404, times: 1 });
  await expect(liveReports().deleteView(caids, own!)).rejects.toThrow();
  await liveReports().deleteView(caids, own!);
  const remaining = await liveReports().views(caids);
  expect(remaining.map(({ id }) => id)).not.toContain(own!.id);
  const requests = fetch.mock.calls.map(([address, init]) => [
    decodeURIComponent(`${address}`).split('/templates')[1],
    init?.body,
  ]);
  const groups = ['USER', 'SYSTEM', 'CLIENT']
    .map((group) => `templateType[]=${group}_TEMPLATES`)
    .join('&');
  const metadata = { shared: false, isOwner: true, isPrivate: true, version: 0 };
  expect(requests.slice(0, 4)).toEqual([
    [`?reportType[]=all&${groups}&version=8&qelCaid[]=A10071&qelCaid[]=A10088`, undefined],
    [
      `/${own!.id}?reportType=employeelist&qelCaid=A10071&qelCaid=A10088`,
      JSON.stringify({ name: 'By hire date' }),
    ],
    [expect.stringContaining('?reportType[]=employeelist&'), undefined],
    [`/${own!.id}?_method=delete`, JSON.stringify({ metadata })],
  ]);
});

test('A failed request is sent again the next time', async () => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address: '/summary', status: 403, times: 1 });
  await expect(liveReports().recentTurnover('A10071')).rejects.toThrow();
  expect(await liveReports().recentTurnover('A10071')).toMatchObject({ endingHeadcount: 24 });
});

test.each([
  ['an average that is empty', { content: [{ avg: null }] }, undefined],
  ['no rows', { content: [] }, undefined],
])('There is no average age if the service returns %s', async (_, body, averageAge) => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address: '/summary', body });
  expect(await liveReports().averageAge('A10071')).toBe(averageAge);
});

test('A sign-in page instead of data is an error', async () => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address: '/summary', body: '<h1>Sign in</h1>' });
  await expect(liveReports().yearOfTurnover('A10071')).rejects.toThrow();
});

test.each([
  ['coming', { isLoadComplete: true }],
  [
    'coming',
    {
      loadCompleteStatus: { isLoadComplete: false },
      userProvisionedStatus: { isUserProvisioned: true },
    },
  ],
  ['closed', { loadCompleteStatus: { isLoadComplete: true } }],
  [
    'ready',
    {
      loadCompleteStatus: { isLoadComplete: true },
      userProvisionedStatus: { isUserProvisioned: true },
    },
  ],
])('The analytics are %s if the service returns %j', async (status, readiness) => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address: '/isInitialLoadComplete', body: { content: [readiness] } });
  expect(await loadAnalyticsStatus('A10071')).toBe(status);
});
