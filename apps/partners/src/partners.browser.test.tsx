import { isMissing } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { asChange } from '@vandrel/framework/hosted-component';
import { inject } from '@vandrel/framework/injector';
import {
  addManifests,
  type ComponentLifecycle,
  lazyScreen as pageOf,
} from '@vandrel/framework/manifests';
import { fillRegistry } from '@vandrel/framework/page';
import { Tracker, type TrackingRecord } from '@vandrel/framework/tracking';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, openApplication, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { type ComponentType, useEffect, useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { IntegratedApplicationsAppV2 } from './applications/stage';
import { manifest } from './manifest';
import { MyOffers } from './offers/my-offers';
import { partnerSiteIds, partnerSwitches } from './records/codes';

/** Renders the components inside the same host as the portal does. */
const onStage = (Application: ComponentType<{ lifecycle: ComponentLifecycle }>) =>
  pageOf(async () => () => {
    const [lifecycle] = useState<ComponentLifecycle>({});
    useEffect(
      () => void lifecycle.load?.(asChange(inject(GlobalStateService).getState())),
      [lifecycle],
    );
    return <Application lifecycle={lifecycle} />;
  });
const applications = {
  IntegratedApplicationsAppV2: onStage(IntegratedApplicationsAppV2),
  MyOffers: onStage(MyOffers),
};
function open(id: keyof typeof applications, username: string, { isSwitchedOn = true } = {}) {
  const featureSwitches = Object.fromEntries(
    Object.values(partnerSwitches).map((name) => [name, isSwitchedOn]),
  );
  vi.stubGlobal('vandrelDynamic', { landing: { featureSwitches } });
  return openApplication({ ...manifest, applications }, id, username);
}

const dialog = page.getByRole('dialog');

test('A partner page that can’t be shown explains why, and closing its dialog doesn’t reload the list', async () => {
  const { fetch } = await open('IntegratedApplicationsAppV2', 'admin');
  const countReads = () =>
    fetch.mock.calls.filter(([address]) => `${address}`.endsWith('/A10071/applications')).length;
  for (const [name, message] of [
    [/^Harbor Savings/, 'can be connected soon'],
    [/^Orchid Forms/, 'isn’t connected'],
    [/^Copperpost/, 'can’t be shown now'],
    [/Quill & Ink$/, 'can’t be shown now'],
    [/^Penny Jar/, 'isn’t connected'],
  ] as const) {
    await button(name).click();
    await expect.element(page.getByText(message)).toBeVisible();
    await button('Close').click();
    await expect.element(dialog).not.toBeInTheDocument();
  }
  expect(countReads()).toBe(1);
});

test('A user without access to connected apps sees no banner, but analytics still reports waiting apps', async () => {
  const records: TrackingRecord[] = [];
  onTestFinished(Tracker.collectors.add((record) => records.push(record)));
  Tracker.collectors.enable();
  // Removes what earlier tests have reported.
  records.length = 0;
  onTestFinished(Tracker.collectors.disable);
  await open('IntegratedApplicationsAppV2', 'bookkeeper');
  await expect.element(page.getByText('You don’t have access to connected apps')).toBeVisible();
  await expect
    .poll(() =>
      records.filter(({ label }) => label === 'Integrated Apps Stage').map(({ data }) => data),
    )
    .toEqual([
      expect.objectContaining({
        target: 'Application Stage',
        integratedAppsPermissions: 'No Integrated Apps Permissions',
      }),
      expect.objectContaining({ target: 'Purchaser Permissions Message' }),
      expect.objectContaining({ target: 'Action Needed Banner' }),
    ]);
  expect(page.getByText('Some apps need your attention').elements()).toEqual([]);
});

test.each([
  ['employee', '$184.50 of your pay', 'Manage'],
  ['colleague', '$0.00 of your pay', 'Get details'],
  ['supervisor', 'before payday.$1,234.50 of your pay', 'Learn more'],
  ['bookkeeper', 'before payday.Learn more', 'Learn more'],
])(
  'The pay on demand offer shows %s the right balance and button',
  async (username, text, label) => {
    await open('MyOffers', username);
    const card = page.getByRole('listitem').filter({ hasText: 'Pay on demand' });
    await expect.element(card).toHaveTextContent(text);
    await expect.element(card.getByRole('button')).toHaveTextContent(label);
  },
);

test('The banner about states without coverage is hidden if there are none, and reports the chosen state', async () => {
  const { conditions, user } = signInToSandbox('group');
  fillRegistry({ paths: { [partnerSiteIds.marketplace]: '/marketplace' } });
  addManifests(manifest);
  const embed = async (caid: string, context?: object) => {
    const element = await openHostedComponent('TakeActionBannerStandalone', 'tiles');
    await element.load(
      { proposed: { clients: user.clients.filter((client) => client.caid === caid) } },
      context,
    );
  };
  await embed('A10120');
  await expect(embed('A10150')).rejects.toMatchObject({ severity: 'NONE' });

  const onStateSelected = vi.fn();
  await embed('A10150', { clientId: '10120', onStateSelected });
  await button('See states').last().click();
  await button('View options: New York').click();
  expect(onStateSelected).toHaveBeenCalledExactlyOnceWith('New York');
  await expect.element(dialog).not.toBeInTheDocument();

  conditions.add({ address: '/getStatesNotCovered', status: 500 });
  await embed('A10150', { clientId: '10120' });
  await button('See states').last().click();
  await expect.element(button('Go back')).toBeVisible();
  expect(button(/^View options/).elements()).toEqual([]);
});

test('A firm without connected apps doesn’t get their tile', async () => {
  const { conditions, user } = signInToSandbox('admin');
  conditions.add({ address: '/connectedapps-rem/', status: 404 });
  addManifests(manifest);
  const element = await openHostedComponent('TTJumpstartInsertStandalone', 'tiles');
  await expect(element.load({ proposed: { clients: user.clients.slice(0, 1) } })).rejects.toSatisfy(
    isMissing,
  );
});

test('Pay on demand isn’t offered where it is switched off', async () => {
  await open('MyOffers', 'employee', { isSwitchedOn: false });
  await expect.element(page.getByRole('heading', { name: 'Pay card' })).toBeVisible();
  expect(page.getByText('Pay on demand').elements()).toEqual([]);
  // The portal's own preferences page has no settings for offers.
  expect(page.getByText('Manage preferences').elements()).toEqual([]);
  await open('IntegratedApplicationsAppV2', 'admin', { isSwitchedOn: false });
  await expect.element(page.getByText('Tillpoint')).toBeVisible();
  expect(page.getByText('Some apps cost money').elements()).toEqual([]);
});

test('Offers that load only after a retry also count as seen', async () => {
  const { conditions, requestsTo } = signInToSandbox('employee');
  conditions.add({ address: '/v1/offers', status: 503 });
  addManifests(manifest);
  const element = await openHostedComponent('MyOffers', 'applications');
  await element.load(asChange(inject(GlobalStateService).getState()));
  await expect.element(button('Try again')).toBeVisible();
  expect(requestsTo('offers-task')).toEqual([]);
  conditions.clear();
  await button('Try again').click();
  await expect.poll(() => requestsTo('offers-task')).toHaveLength(1);
});

test('A referral opens only one window, which closes if there is no referral link', async () => {
  const openedWindow = {
    opener: window as unknown,
    location: { replace: vi.fn() },
    close: vi.fn(),
  };
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(openedWindow as never);
  const { alter, holdNextAnswer, bodiesSentTo } = await open('MyOffers', 'employee');
  const letGo = holdNextAnswer('referrals');
  const referral = button(/^Direct deposit/);
  await referral.click();
  await referral.click({ force: true });
  letGo();
  await expect
    .poll(() => openedWindow.location.replace)
    .toHaveBeenCalledExactlyOnceWith(expect.stringContaining('referral=1'));
  expect(openWindow.mock.calls).toHaveLength(1);
  expect(openedWindow.opener).toBe(null);
  expect(bodiesSentTo('referrals')).toEqual([{ applicationLocaleKey: 'paypaldirectdeposit' }]);

  alter('referrals', (answer) => delete answer.referralUrlWithRedirect);
  await referral.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('This offer can’t be opened now');
  expect(openedWindow.close).toHaveBeenCalledOnce();
});
