import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { productsInUse } from '@vandrel/time/products';
import { expect, test } from 'vitest';
import { stageModel } from './stage-model';

const active = [{}];
const over = [{ inactive: true }];

test.each<{ features: string; preference: object; canViewAgenda: boolean }>([
  { features: '', preference: { ScheduleEnabled: true }, canViewAgenda: true },
  {
    features: 'TIMEOFFMANAGEMENT',
    preference: { ScheduleEnabled: true, TimeOffEnabled: true },
    canViewAgenda: false,
  },
  {
    features: 'TIMEOFFACCRUALS',
    preference: { ScheduleEnabled: false, TimeOffEnabled: true },
    canViewAgenda: true,
  },
  { features: 'TIMEOFFACCRUALS', preference: {}, canViewAgenda: false },
  {
    features: 'TIMEOFFACCRUALS TRELMANTIS',
    preference: { TimeOffEnabled: true },
    canViewAgenda: false,
  },
  { features: 'TRELMANTIS', preference: { ScheduleEnabled: true }, canViewAgenda: true },
])(
  'With the features $features and the preferences $preference, the agenda is shown: $canViewAgenda',
  ({ features, preference, canViewAgenda }) => {
    expect(stageModel(new Set(features.split(' ')), preference, new Set()).canViewAgenda).toBe(
      canViewAgenda,
    );
  },
);

test.each<{ features: string; products: Record<string, object[]>; hasTimeOff: boolean }>([
  { features: '', products: { TOA: active }, hasTimeOff: true },
  { features: '', products: { TOA: over }, hasTimeOff: false },
  { features: '', products: { QUONTIME: active }, hasTimeOff: false },
  { features: 'TRELMANTIS', products: { TOA: active }, hasTimeOff: false },
  {
    features: 'REMOVE_TOA_PRODUCT_CHECK_FOR_PTO TIMEOFFACCRUALS',
    products: { QUONTIME: active },
    hasTimeOff: true,
  },
  {
    features: 'REMOVE_TOA_PRODUCT_CHECK_FOR_PTO',
    products: { QUONTIME: active, TOA: active },
    hasTimeOff: false,
  },
])(
  'With the features $features and the products $products, time off is available: $hasTimeOff',
  ({ features, products, hasTimeOff }) => {
    const company = {
      getClientPlatformGroup: () => ({ products }),
    } as unknown as ClientSelectionItem;
    expect(stageModel(new Set(features.split(' ')), {}, productsInUse(company)).hasTimeOff).toBe(
      hasTimeOff,
    );
  },
);
