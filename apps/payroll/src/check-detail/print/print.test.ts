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

const noKinds = {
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
  ['no kind is printed as a whole', flags({ unFlaggedWorkerRegularChecksCount: 3 }), undefined],
  ['no check is excluded', flags({ regularFlag: true, precalcFlag: true }), undefined],
  [
    'a regular check is excluded',
    flags({ regularFlag: true, precalcFlag: true, unFlaggedWorkerRegularChecksCount: 1 }),
    { ...noKinds, preCalculatedChecks: true },
  ],
  [
    'a vendor check is excluded',
    flags({ regularFlag: true, manualVendorFlag: true, unFlaggedVendorChecksCount: 1 }),
    { ...noKinds, regularChecks: true },
  ],
  [
    'only deposit stubs are excluded, which don’t count',
    flags({ regularFlag: true, negotiableOnlyFlag: true, unFlaggedWorkerRegularChecksCount: 5 }),
    undefined,
  ],
  [
    'a negotiable pre-calculated check is excluded',
    flags({
      regularFlag: true,
      precalcFlag: true,
      negotiableOnlyFlag: true,
      unFlaggedWorkerNegotiablePreCalcChecksCount: 1,
    }),
    { ...noKinds, regularChecks: true },
  ],
  ['no kind remains', flags({ negotiableOnlyFlag: true }), noKinds],
])('Kinds of checks that the company still prints as a whole: %s', (_, given, expected) => {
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
  expect(groupedByVendor(checks)).toMatchObject([
    { agencyInfo: { name: 'V3' }, checks: [{ id: '1' }] },
    { agencyInfo: { name: 'V7' }, checks: [{ id: '0' }, { id: '2' }] },
  ]);

  const checksWithTextIds = checks.map((row) => ({ ...row, vendorId: `x${row.vendorId}` }));
  const textIds = groupedByVendor(checksWithTextIds).map(({ agencyInfo }) => agencyInfo.agencyId);
  expect(textIds).toEqual(['x7', 'x3', 'xundefined']);

  const numbers = numberedByVendor(checks).map(({ checkSeqNumber }) => checkSeqNumber);
  expect(numbers).toEqual([1, 1, 2, 1]);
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
  const loading = new OnsiteChecksPDFService().load({
    request: { checkIds: ['1'], printDate: '' },
    payPeriod,
    userGUID: 'user',
    clientId: 'company',
    isPreProcessing: false,
  });
  const outcome = expect(loading).resolves.toBeTypeOf('function');
  await vi.runAllTimersAsync();
  await outcome;
});
