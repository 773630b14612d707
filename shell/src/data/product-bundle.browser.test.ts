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
  ['known since today', plus, fail, 'Plus', plus],
  [
    'known since another day',
    older,
    answer({ content: [{ payrollBundleType: 'Select' }] }),
    'Select',
    { ...plus, clientProductBundleKey: 'Select' },
  ],
  ['known since another day, with no answer', older, fail, 'None', older],
  ['unknown, with no answer', undefined, fail, 'None', { useCache: false }],
  [
    'none',
    undefined,
    answer({}),
    'No Payroll Bundle',
    { ...plus, clientProductBundleKey: 'No Payroll Bundle' },
  ],
])(
  'Analytics reports a client’s product bundle that is %s',
  async (_what, cached, read, bundle, kept) => {
    storage.set('7-product-bundle', cached);
    const asked = vi.fn(read);
    await new ClientProductBundleService(asked, storage).getClientProductBundle('7');
    expect(Tracker.static.getDimension('Bundle')).toEqual(bundle);
    expect(storage.get('7-product-bundle')).toEqual(kept);
    expect(asked).toHaveBeenCalledTimes(cached === plus ? 0 : 1);
  },
);
