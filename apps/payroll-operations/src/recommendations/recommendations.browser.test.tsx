import { APPROVAL_REQUESTS_CHANGED } from '@vandrel/company/approvals';
import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { type AppManifest, lazyScreen as screen } from '@vandrel/framework/manifests';
import { PlaceContext } from '@vandrel/framework/place';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { quon } from '@vandrel/quon/quon';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import type { Key } from './texts/en';

const { texts, tiles } = manifest;
const dashboard: AppManifest = {
  texts,
  tiles,
  applications: { DASHBOARD_ADM: screen(async () => () => <DashboardTiles empty="None" />) },
};

interface DashboardOptions {
  caid?: string;
  /** True if the dashboard also has the payroll card. */
  hasPayrollCard?: boolean;
  manifest?: AppManifest;
}

async function openDashboard(
  username: string,
  { caid, hasPayrollCard = false, manifest = dashboard }: DashboardOptions = {},
) {
  provide(BetaEligibilitySwitchService, { isBetaEligibilityTruthyOnClients: async () => true });
  const available = [
    { id: 'PAYROLL_REMEDIATION' },
    { id: 'MissingPayrateRemediationApp' },
    { id: 'OutstandingApprovalsRemediationApp' },
    ...(hasPayrollCard ? [{ id: 'PAYROLL_HTML' }] : []),
  ];
  vi.spyOn(inject(GlobalStateService), 'getAvailable').mockReturnValue(available as never);
  const loadApplication = vi
    .spyOn(quon.api, 'loadApplication')
    .mockClear()
    .mockResolvedValue(undefined);
  const visitor = await openApplication(manifest, 'DASHBOARD_ADM', username, { caid });
  return { ...visitor, loadApplication };
}

test('Recommendations name the company’s missing data and are reported to the service as displayed', async () => {
  const { loadApplication, bodiesSentTo, world } = await openDashboard('group', { caid: 'A10122' });
  await expect.element(page.getByText(/^Minh Nguyen has no pay rate/)).toBeVisible();
  await button('Enter pay rates').click();
  await button('Review bank changes').click();
  const context = { isFromIntelligentDashboardView: true };
  expect(loadApplication.mock.calls).toEqual([
    ['MissingPayrateRemediationApp', context],
    ['OutstandingApprovalsRemediationApp', context],
  ]);
  expect(bodiesSentTo('displayed-activities')).toEqual([
    { DynamicPersonalizations: ['MISSING_PAY_RATE'], QuickActions: ['BANK_CHANGES'] },
  ]);
  expect(world.book('payroll-health', world.company('A10122')!).size).toBe(1);
});

test('Recommendations can bring their own text: quick actions need only a button, and cards need none', async () => {
  const way = {
    type: 'Primary',
    ctaType: 'Internal',
    context: [{ type: 'Primary', name: 'APPLICATION', id: 'PAYROLL_REMEDIATION' }],
  };
  const recommendation = (activity: string, presentationcontext: object) => ({
    activity,
    metadata: { presentationcontext, deeplinkcontexts: [way] },
  });
  const caption = (key: Key) => ({ primary: { caption: key } });
  const { alter, user } = await openDashboard('group', { caid: 'A10140' });
  alter('recommended-activities', (answer) => {
    const quick = recommendation('LOOK', {
      action: caption('recommendations.MISSING_PAY_RATE.action'),
    });
    const card = recommendation('READ', {
      content: caption('recommendations.BANK_CHANGES.caption'),
    });
    Object.assign(answer, {
      outlets: [
        {
          outlet: 'QuickActions',
          contents: [
            quick,
            recommendation('NOTHING', { content: caption('recommendations.urgent') }),
          ],
        },
        { outlet: 'DynamicPersonalizations', contents: [card] },
      ],
    });
  });
  await inject(GlobalStateService).setState({
    clients: [user.clients.find(({ caid }) => caid === 'A10122')!],
  });
  await expect.element(button('Enter pay rates')).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'New bank accounts' })).toBeVisible();
  expect(page.getByText('Urgent').elements()).toEqual([]);
});

test('An approved bank change disappears from the recommendations and the payroll card', async () => {
  const { world, user } = await openDashboard('group', { caid: 'A10122', hasPayrollCard: true });
  await expect.element(button('Review bank changes')).toBeVisible();
  await expect.element(page.getByText(/One bank change needs approval/)).toBeVisible();
  const { health } = world.book('payroll', 'A10122');
  const [change] = health.bankChanges;
  health.decide(
    change!.changeRequestId,
    'APPROVE',
    world.users.find(({ guid }) => guid === user.guid)!,
  );
  tellChange(APPROVAL_REQUESTS_CHANGED);
  await expect.poll(() => button('Review bank changes').elements()).toEqual([]);
  await expect.poll(() => page.getByText(/One bank change needs approval/).elements()).toEqual([]);
});

test('Staff see which invoice holds up a payroll, without buttons that only the company may use', async () => {
  const company = signInToSandbox('admin').user.clients.find(({ caid }) => caid === 'A10088')!;
  const Dashboard = () => (
    <PlaceContext value={{ id: 'DASHBOARD_ADM', company }}>
      <DashboardTiles />
    </PlaceContext>
  );
  await openDashboard('staff', {
    hasPayrollCard: true,
    manifest: { texts, tiles, applications: { DASHBOARD_ADM: screen(async () => Dashboard) } },
  });
  await expect.element(page.getByText(/^Invoice \S+: \$486.20$/).first()).toBeVisible();
  for (const name of ['Pay the invoice', 'Review bank changes', 'Enter pay rates'])
    expect(button(name).elements()).toEqual([]);
});

test('The recommendations tile is hidden if there are no recommendations', async () => {
  const { requestsTo } = await openDashboard('group', { caid: 'A10140' });
  await expect.poll(() => requestsTo('recommended-activities')).not.toEqual([]);
  await expect.element(page.getByText('None')).toBeVisible();
});
