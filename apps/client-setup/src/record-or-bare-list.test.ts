import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { onboardingService } from './client';
import { taxOptionService } from './tax-options/options-service';

const caid = 'A10172';
const productInfo = [{ productCode: 'TCS100' }, { productCode: 'PCN100', optedIn: true }];
const templates = [{ name: 'COMPANY' }, { name: 'PEOPLE' }];

test.each([
  ['its products', () => taxOptionService.products({ caid }), { productInfo }, productInfo],
  ['its progress', () => onboardingService.progress({ caid }), { templates }, templates],
])(
  'For a company, %s can be read with or without the surrounding record',
  async (_, ask, record, bareList) => {
    const { conditions } = signInToSandbox('owner');
    for (const body of [record, bareList, { content: bareList }]) {
      conditions.add({ body, times: 1 });
      expect(await ask()).toEqual(record);
    }
    conditions.add({ body: {}, times: 1 });
    await expect(ask()).rejects.toThrow('nothing');
  },
);
