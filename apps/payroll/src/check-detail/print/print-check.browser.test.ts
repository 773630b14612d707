import { dayOf } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { inject } from '@vandrel/framework/injector';
import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { catering } from '../../companies-for-tests';
import { openPayroll } from '../../payroll-for-tests';
import { CheckUtility } from '../../services/check-utility';
import { PayEntryStateManager } from '../../state/pay-entry-state-manager';
import { SinglePayrollInitializeManager } from '../../state/single-payroll-initialize-manager';
import { checkKinds, setGrossUpToCheckEarning } from '../pay/pay-rules';
import { PrintCheckController } from './print-check-controller';
import { PrintListController } from './print-list-controller';

/** Adds a net-to-gross check with a net pay of 500. */
async function addNetToGrossCheck() {
  const { state, ...service } = await openPayroll({ client: catering });
  const payee = state.payeeList[0]!;
  await inject(PayEntryStateManager).loadChecks([payee]);
  const check = (await inject(CheckUtility).addCheck({
    workerChecksItem: payee,
    kind: checkKinds.NET_TO_GROSS,
  }))!;
  const { clientPayComponents } = state.clientPayrollData!;
  const bonus = clientPayComponents.find(({ name }) => name === 'Bonus')!;
  setGrossUpToCheckEarning(check, bonus);
  check.enter('netPayAmount', '500');
  const opened = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  /** Returns how often each step of printing was requested. */
  const requestCounts = () => ({
    save: service.bodiesSentTo('/save?').length,
    prepare: service.bodiesSentTo('createClientSiteChecks').length,
    print: service.bodiesSentTo('onsiteChecksPDF').length,
  });
  return { ...service, check, opened, requestCounts, print: new PrintCheckController(check) };
}

test('A check is saved, prepared and printed once, and a blocked window opens on the next click', async () => {
  const { check, opened, requestCounts, print } = await addNetToGrossCheck();
  opened.mockReturnValueOnce(null);
  const doubleClick = [print.onPrintCheck(), print.onPrintCheck()];
  await Promise.all(doubleClick);
  expect(requestCounts()).toEqual({ save: 1, prepare: 1, print: 1 });
  expect(check.locallyPrintedIndicator).toBe(false);
  expect(check.isOnPaper).toBe(true);
  await print.open(print.document!);
  expect(check.locallyPrintedIndicator).toBe(true);
  expect(check.isUIDirty()).toBe(false);
  expect(print.document).toBeUndefined();
  expect(opened.mock.lastCall?.[0]).toContain('ispreprocprint=true');
});

test.each(['the user has', 'a colleague has'])(
  'The user is asked to confirm before printing a check that %s already printed',
  async (who) => {
    const { book, payPeriod, check, print, requestCounts, conditions } = await addNetToGrossCheck();
    // The list of checks may not contain this field.
    conditions.add({ withoutSandboxOnly: true });
    if (who === 'the user has') await print.onPrintCheck();
    else {
      await inject(CheckUtility).saveCheck(check);
      for (const one of book.allChecks(payPeriod))
        book.storeCheck(payPeriod, one.payee, { ...one.check, locallyPrintedIndicator: true });
    }
    const countsBefore = requestCounts();
    const asked = answerDialogsWith('CANCEL');
    await print.onPrintCheck();
    expect(asked.mock.calls).toHaveLength(1);
    expect(requestCounts()).toEqual(countsBefore);
  },
);

test('The list shows that a check was printed even if the service doesn’t record it', async () => {
  const { print, alter, conditions } = await addNetToGrossCheck();
  conditions.add({ withoutSandboxOnly: true });
  alter('/checks?', ({ data }) => {
    for (const check of data.flatMap(({ checks }: any) => checks))
      check.locallyPrintedIndicator = false;
  });
  await print.onPrintCheck();
  const list = new PrintListController();
  expect(await list.loadWorkerChecks(list.payPeriod!)).toMatchObject([{ isPrinted: true }]);
});

test.each([
  ['whether a colleague has already printed it', '/checks'],
  ['whether earlier payrolls are submitted', '/payperiods'],
])(
  'A check isn’t printed if the page can’t load %s, and the next try works',
  async (_, address) => {
    const { check, print, requestCounts, conditions } = await addNetToGrossCheck();
    await inject(CheckUtility).saveCheck(check);
    const countsBefore = requestCounts();
    conditions.add({ address, status: 503 });
    await print.onPrintCheck();
    expect(requestCounts()).toEqual(countsBefore);
    conditions.clear();
    await print.onPrintCheck();
    expect(check.locallyPrintedIndicator).toBe(true);
  },
);

test('Checks can’t be printed until earlier payrolls are submitted', async () => {
  const { book, bodiesSentTo } = await openPayroll({ client: catering });
  const next = book.payPeriods.findLast(({ frequencyType }) => frequencyType);
  await inject(SinglePayrollInitializeManager).open(catering, next!.primaryId.entityKey);
  const print = new PrintListController();
  const row = { id: '1', name: 'Tomas Brandt', amount: undefined };
  await print.printing.run([row], 'workers', vi.fn());
  expect(bodiesSentTo('createClientSiteChecks')).toEqual([]);
});

test('A check is printed with its own date, even if the company’s time zone is behind', async () => {
  const { check, print, bodiesSentTo } = await addNetToGrossCheck();
  answerDialogsWith('CONFIRM');
  await print.onPrintCheck();
  // The service returns this date for saved checks.
  check.printCheckDate = new CalendarDate(2026, 12, 31);
  vi.spyOn(check, 'isUIDirty').mockReturnValue(false);
  await print.onPrintCheck();
  const { printDate } = bodiesSentTo('onsiteChecksPDF').at(-1);
  expect(dayOf(printDate, 'America/New_York')).toBe('2026-12-31');
  expect(dayOf(printDate, 'Pacific/Honolulu')).toBe('2026-12-31');
});

test.each([
  ['/save?', { save: 1, prepare: 0, print: 0 }],
  ['createClientSiteChecks', { save: 1, prepare: 1, print: 0 }],
  ['onsiteChecksPDF', { save: 1, prepare: 1, print: 1 }],
])(
  'If %s fails, printing stops there and the check can still be changed',
  async (address, expectedCounts) => {
    const { check, opened, requestCounts, print, fetch } = await addNetToGrossCheck();
    const answer = fetch.getMockImplementation()!;
    fetch.mockImplementation(async (url, init) =>
      `${url}`.includes(address) ? Response.json({}, { status: 500 }) : answer(url, init),
    );
    await print.onPrintCheck();
    expect(requestCounts()).toEqual(expectedCounts);
    expect(opened.mock.calls).toHaveLength(0);
    expect(check.isOnPaper).toBe(false);
    expect(print.printing.isRunning).toBe(false);
    const isSaved = address !== '/save?';
    expect(check.isUIDirty()).toBe(!isSaved);
    const { printLocationType } = check.checkParameters;
    expect(printLocationType?.value).toBe(isSaved ? 'COMPANY' : 'VANDREL');
  },
);

test('Hundreds of printed checks are all marked as printed, with URLs short enough for the server', async () => {
  const { fetch } = await openPayroll({ client: catering, headcount: 400 });
  vi.spyOn(window, 'open').mockReturnValue({} as Window);
  const print = new PrintListController();
  await print.history.clearAndLoad();
  print.showTab('history');
  const rows = await print.loadWorkerChecks(print.payPeriod!);
  expect(rows.length).toBeGreaterThan(300);
  await new Promise<void>((resolve) => print.printing.run(rows, 'workers', resolve));
  const rowsAfter = await print.loadWorkerChecks(print.payPeriod!);
  expect(rowsAfter.every(({ isPrinted }) => isPrinted)).toBe(true);
  const addressLengths = fetch.mock.calls.map(([address]) => `${address}`.length);
  expect(Math.max(...addressLengths)).toBeLessThan(2000);
});
