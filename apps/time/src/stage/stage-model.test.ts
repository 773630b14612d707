import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { productsInUse } from '@vandrel/time/products';
import { expect, test } from 'vitest';
import { stageModel } from './stage-model';

const active = [{}];
const over = [{ inactive: true }];

test.each<[features: string, preference: object, canViewAgenda: boolean]>([
  ['', { ScheduleEnabled: true }, true],
  ['TIMEOFFMANAGEMENT', { ScheduleEnabled: true, TimeOffEnabled: true }, false],
  ['TIMEOFFACCRUALS', { ScheduleEnabled: false, TimeOffEnabled: true }, true],
  ['TIMEOFFACCRUALS', {}, false],
  ['TIMEOFFACCRUALS TRELMANTIS', { TimeOffEnabled: true }, false],
  ['TRELMANTIS', { ScheduleEnabled: true }, true],
])(
  'With the features "%s" and the preferences %o, the agenda is shown: %s',
  (features, preference, canViewAgenda) => {
    expect(stageModel(new Set(features.split(' ')), preference, new Set()).canViewAgenda).toBe(
      canViewAgenda,
    );
  },
);

test.each<[features: string, products: Record<string, object[]>, hasTimeOff: boolean]>([
  ['', { TOA: active }, true],
  ['', { TOA: over }, false],
  ['', { QUONTIME: active }, false],
  ['TRELMANTIS', { TOA: active }, false],
  ['REMOVE_TOA_PRODUCT_CHECK_FOR_PTO TIMEOFFACCRUALS', { QUONTIME: active }, true],
  ['REMOVE_TOA_PRODUCT_CHECK_FOR_PTO', { QUONTIME: active, TOA: active }, false],
])(
  'With the features "%s" and the products %o, time off is available: %s',
  (features, products, hasTimeOff) => {
    const company = {
      getClientPlatformGroup: () => ({ products }),
    } as unknown as ClientSelectionItem;
    expect(stageModel(new Set(features.split(' ')), {}, productsInUse(company)).hasTimeOff).toBe(
      hasTimeOff,
    );
  },
);
