import { printService } from '@vandrel/payroll/printing';
import type { OnsitePrintFlags, PayPeriod, ThirdPartyCheckRecord } from '@vandrel/payroll/records';
import { expect, test, vi } from 'vitest';
import { getPrintOutputDisplay, remainingPrintKinds } from './print-rules';
import { OnsiteChecksPDFService } from './print-services';
import { encodedSearch, groupedByVendor, numberedByVendor } from './vendor-checks';

test.each([
  ['NEGOTIABLE_CHECK', 'VANDREL', 'checkStub'],
  ['NEGOTIABLE_CHECK', 'COMPANY', 'printCheck'],
  ['NON_NEGOTIABLE_CHECK', 'COMPANY', undefined],
  ['NEGOTIABLE_CHECK', undefined, 'checkStub'],
  ['REPORTS_ONLY', 'VANDREL', 'updateYTD'],
])('Print content %s at location %s becomes %s', (content, location, expected) => {
  const checkParameters = {
    checkEntryMethod: 'NTOG',
    printContentType: { value: content },
    printLocationType: location && { value: location },
  };
  const check = { checkParameters, getIsManual: () => false, getIsPrecalc: () => true };
  expect(getPrintOutputDisplay(check as Parameters<typeof getPrintOutputDisplay>[0])).toBe(
    expected,
  );
});

const none = {
  negotiableChecksOnly: false,
  regularChecks: false,
  preCalculatedChecks: false,
  vendorChecks: false,
};
const flags = (more: Partial<OnsitePrintFlags>): OnsitePrintFlags => ({
  negotiableOnlyFlag: false,
  ...more,
});
test.each([
  ['nothing is printed as a whole', flags({ unFlaggedWorkerRegularChecksCount: 3 }), undefined],
  ['all are printed', flags({ regularFlag: true, precalcFlag: true }), undefined],
  [
    'one is left',
    flags({ regularFlag: true, precalcFlag: true, unFlaggedWorkerRegularChecksCount: 1 }),
    { ...none, preCalculatedChecks: true },
  ],
  [
    'a vendor’s is left',
    flags({ regularFlag: true, manualVendorFlag: true, unFlaggedVendorChecksCount: 1 }),
    { ...none, regularChecks: true },
  ],
  [
    'only deposits are left, and they do not count',
    flags({ regularFlag: true, negotiableOnlyFlag: true, unFlaggedWorkerRegularChecksCount: 5 }),
    undefined,
  ],
  [
    'one that can be cashed is left',
    flags({
      regularFlag: true,
      precalcFlag: true,
      negotiableOnlyFlag: true,
      unFlaggedWorkerNegotiablePreCalcChecksCount: 1,
    }),
    { ...none, regularChecks: true },
  ],
  ['no kind is left', flags({ negotiableOnlyFlag: true }), none],
])('Kinds of checks that remain to be printed: %s', (_, given, expected) => {
  expect(remainingPrintKinds(given)).toEqual(
    expected && { ...expected, automatedVendorChecks: false, agencyChecks: false },
  );
});

test('Vendor checks are grouped before a payroll is processed and numbered afterwards', () => {
  const rows = ['7', '3', '7', undefined].map((id, index) => ({
    checkId: `${index}`,
    vendorId: id,
    clientThirdPartyAgencyId: id,
    vendorName: `V${id}`,
  }));
  const checks = rows as ThirdPartyCheckRecord[];
  expect(
    groupedByVendor(checks).map((group) => [
      group.agencyInfo.name,
      group.checks.map(({ id }) => id),
    ]),
  ).toEqual([
    ['V3', ['1']],
    ['V7', ['0', '2']],
  ]);
  expect(
    groupedByVendor(checks.map((row) => ({ ...row, vendorId: `x${row.vendorId}` }))).map(
      ({ agencyInfo }) => agencyInfo.agencyId,
    ),
  ).toEqual(['x7', 'x3', 'xundefined']);
  expect(numberedByVendor(checks).map(({ checkSeqNumber }) => checkSeqNumber)).toEqual([
    1, 1, 2, 1,
  ]);
  expect(encodedSearch('Bäckerei')).toBe('QsOkY2tlcmVp');
});

test('Printing waits for a large company’s checks, even if they take five minutes', async () => {
  vi.useFakeTimers();
  const readyAt = Date.now() + 5 * 60_000;
  vi.spyOn(printService, 'postOnsiteChecksPDF').mockResolvedValue({ fileName: 'checks.pdf' });
  vi.spyOn(printService, 'getOnsiteCheckStatus').mockImplementation(async () => ({
    status: Date.now() < readyAt ? 'STARTED' : 'COMPLETE',
  }));
  const payPeriod = { payPeriodGUID: 'payroll', primaryId: { entityKey: '7' } } as PayPeriod;
  const made = new OnsiteChecksPDFService().load(
    { checkIds: ['1'], printDate: '' },
    payPeriod,
    'user',
    'company',
    false,
  );
  const outcome = expect(made).resolves.toBeTypeOf('function');
  await vi.runAllTimersAsync();
  await outcome;
});
