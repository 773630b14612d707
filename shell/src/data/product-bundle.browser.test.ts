import { LocalStorage } from '@vandrel/framework/local-storage';
import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import { ClientProductBundleService } from './product-bundle';

const storage = new LocalStorage();
const today = new Date().toLocaleDateString();
const plus = { useCache: true, dateCreated: today, clientProductBundleKey: 'Plus' };
const older = { ...plus, dateCreated: '1/1/2020' };
const answer = (data: object) => async () => ({ status: 200, data, metadata: {} });
const fail = () => Promise.reject(new Error('503'));

test.each([
  { what: 'known since today', cached: plus, read: fail, bundle: 'Plus', cachedAfterwards: plus },
  {
    what: 'known since another day',
    cached: older,
    read: answer({ content: [{ payrollBundleType: 'Select' }] }),
    bundle: 'Select',
    cachedAfterwards: { ...plus, clientProductBundleKey: 'Select' },
  },
  {
    what: 'known since another day, with no answer',
    cached: older,
    read: fail,
    bundle: 'None',
    cachedAfterwards: older,
  },
  {
    what: 'unknown, with no answer',
    cached: undefined,
    read: fail,
    bundle: 'None',
    cachedAfterwards: { useCache: false },
  },
  {
    what: 'none',
    cached: undefined,
    read: answer({}),
    bundle: 'No Payroll Bundle',
    cachedAfterwards: { ...plus, clientProductBundleKey: 'No Payroll Bundle' },
  },
])(
  'Analytics reports a client’s product bundle that is $what',
  async ({ cached, read, bundle, cachedAfterwards }) => {
    storage.set('7-product-bundle', cached);
    const loadBundle = vi.fn(read);
    await new ClientProductBundleService(loadBundle, storage).getClientProductBundle('7');
    expect(Tracker.static.getDimension('Bundle')).toEqual(bundle);
    expect(storage.get('7-product-bundle')).toEqual(cachedAfterwards);
    expect(loadBundle).toHaveBeenCalledTimes(cached === plus ? 0 : 1);
  },
);
