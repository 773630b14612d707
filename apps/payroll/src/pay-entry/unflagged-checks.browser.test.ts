import { fill } from '@vandrel/core/fill';
import type { OnsitePrintFlags } from '@vandrel/payroll/records';
import { expect, test } from 'vitest';
import { en } from './texts/en';
import { unflaggedChecksText } from './unflagged-checks';

test.each<[Partial<OnsitePrintFlags>, string | undefined]>([
  [{ unFlaggedWorkerRegularChecksCount: 3, unFlaggedVendorChecksCount: 1 }, 'We’ll print the regular and vendor checks.'],
  [
    { negotiableOnlyFlag: true, unFlaggedWorkerRegularChecksCount: 3, unFlaggedWorkerNegotiablePreCalcChecksCount: 1 },
    'We’ll print the negotiable pre-calculated checks.',
  ],
  [{ unFlaggedWorkerRegularChecksCount: 0 }, undefined],
])('of %j it says: %s', (flags, expected) => {
  const said = unflaggedChecksText({ negotiableOnlyFlag: false, ...flags }, (key, args = []) => fill(en[key], args));
  if (expected) expect(said).toContain(expected);
  else expect(said).toBeUndefined();
});
