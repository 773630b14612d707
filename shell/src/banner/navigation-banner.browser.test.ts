import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import { type Banner, NavigationBannerController } from './navigation-banner';

const apps = [
  testApp('DASHBOARD_ADM'),
  testApp('DASHBOARD_CPA'),
  testApp('PAY'),
  testApp('HIRING', { filters: { products: ['HR'] } }),
];
const eventData = { category: 'Payroll' };
const banners: Banner[] = [
  { id: 'hr', bannerNavigatesTo: 'HIRING', i18n: {} },
  {
    id: 'pay',
    bannerNavigatesTo: 'PAY',
    i18n: {},
    ga: { onClick: { eventName: 'Banner', eventData } },
  },
];

test('The banner shows an application the company can open, until the user opens it or closes the banner', async () => {
  const state = await signInTestUser(apps, [
    testCompany('A', apps),
    testCompany('B', apps, { products: { HR: [] } }),
  ]);
  const fire = vi.spyOn(Tracker.events, 'fire');
  const banner = new NavigationBannerController(banners);
  const end = banner.connect();
  await expect.poll(() => banner.currentBanner?.id).toBe('pay');
  banner.bannerActionClicked();
  await expect.poll(() => state.getState().app?.id).toBe('PAY');
  expect(fire).toHaveBeenCalledExactlyOnceWith('Banner', eventData);
  expect(fire.mock.calls[0]![1]).not.toBe(eventData);
  expect(banner.currentBanner).toBeUndefined();

  await state.setState({ app: 'DASHBOARD_ADM' });
  expect(banner.currentBanner).toBeUndefined();
  await state.setState({ clients: ['B'] });
  expect(banner.currentBanner?.id).toBe('hr');
  await state.setState({ app: 'DASHBOARD_CPA' });
  expect(banner.currentBanner).toBeUndefined();
  await state.setState({ app: 'DASHBOARD_ADM' });
  banner.dismiss();
  expect(banner.currentBanner).toBeUndefined();
  end();
});
