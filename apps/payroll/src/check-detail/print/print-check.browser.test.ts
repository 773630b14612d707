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
async function netToGross() {
  const { state, ...service } = await openPayroll({ client: catering });
  const [item] = state.payeeList;
  await inject(PayEntryStateManager).loadChecks([item!]);
  const check = (await inject(CheckUtility).addCheck({
    workerChecksItem: item!,
    kind: checkKinds.NET_TO_GROSS,
  }))!;
  setGrossUpToCheckEarning(
    check,
    state.clientPayrollData!.clientPayComponents.find(({ name }) => name === 'Bonus')!,
  );
  check.enter('netPayAmount', '500');
  const opened = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  const steps = () =>
    ['/save?', 'createClientSiteChecks', 'onsiteChecksPDF'].map(
      (address) => service.bodiesSentTo(address).length,
    );
  return { ...service, check, opened, steps, print: new PrintCheckController(check) };
}

test('A check is saved, prepared and printed once, and a blocked window opens on the next click', async () => {
  const { check, opened, steps, print } = await netToGross();
  opened.mockReturnValueOnce(null);
  await Promise.all([print.onPrintCheck(), print.onPrintCheck()]);
  expect(steps()).toEqual([1, 1, 1]);
  expect(check.locallyPrintedIndicator).toBe(false);
  expect(check.isOnPaper).toBe(true);
  await print.open(print.document!);
  expect(check.locallyPrintedIndicator).toBe(true);
  expect(check.isUIDirty()).toBe(false);
  expect(print.document).toBeUndefined();
  expect(opened.mock.lastCall?.[0]).toContain('ispreprocprint=true');
});

test.each(['they have', 'a colleague has'])(
  'Users are asked to confirm before they print a check that %s already printed',
  async (who) => {
    const { book, payPeriod, check, print, steps, conditions } = await netToGross();
    // The list of checks may not contain this field.
    conditions.add({ withoutSandboxOnly: true });
    if (who === 'they have') await print.onPrintCheck();
    else {
      await inject(CheckUtility).saveCheck(check);
      for (const one of book.allChecks(payPeriod))
        book.keepCheck(payPeriod, one.payee, { ...one.check, locallyPrintedIndicator: true });
    }
    const before = steps();
    const asked = answerDialogsWith('CANCEL');
    await print.onPrintCheck();
    expect(asked.mock.calls).toHaveLength(1);
    expect(steps()).toEqual(before);
  },
);

test('The list shows that a check was printed even if the service doesn’t record it', async () => {
  const { print, alter, conditions } = await netToGross();
  conditions.add({ withoutSandboxOnly: true });
  alter('/checks?', ({ data }) => {
    for (const check of data.flatMap(({ checks }: any) => checks))
      check.locallyPrintedIndicator = false;
  });
  await print.onPrintCheck();
  const list = new PrintListController();
  expect(await list.workers(list.payPeriod!)).toMatchObject([{ isPrinted: true }]);
});

test.each([
  ['whether a colleague has already printed it', '/checks'],
  ['whether earlier payrolls are submitted', '/payperiods'],
])(
  'A check isn’t printed if the page can’t load %s, and the next try works',
  async (_, address) => {
    const { check, print, steps, conditions } = await netToGross();
    await inject(CheckUtility).saveCheck(check);
    const before = steps();
    conditions.add({ address, status: 503 });
    await print.onPrintCheck();
    expect(steps()).toEqual(before);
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
  await print.printing.run([{ id: '1', name: 'Tomas Brandt', amount: undefined }], false, vi.fn());
  expect(bodiesSentTo('createClientSiteChecks')).toEqual([]);
});

test('A check is printed with its own date, even if the company’s time zone is behind', async () => {
  const { check, print, bodiesSentTo } = await netToGross();
  answerDialogsWith('CONFIRM');
  await print.onPrintCheck();
  // The service returns this date for saved checks.
  check.printCheckDate = new CalendarDate(2026, 12, 31);
  vi.spyOn(check, 'isUIDirty').mockReturnValue(false);
  await print.onPrintCheck();
  const { printDate } = bodiesSentTo('onsiteChecksPDF').at(-1);
  expect(['America/New_York', 'Pacific/Honolulu'].map((zone) => dayOf(printDate, zone))).toEqual([
    '2026-12-31',
    '2026-12-31',
  ]);
});

test.each([
  ['/save?', [1, 0, 0]],
  ['createClientSiteChecks', [1, 1, 0]],
  ['onsiteChecksPDF', [1, 1, 1]],
])(
  'If %s fails, printing stops there and the check can still be changed',
  async (address, expected) => {
    const { check, opened, steps, print, fetch } = await netToGross();
    const answer = fetch.getMockImplementation()!;
    fetch.mockImplementation(async (url, init) =>
      `${url}`.includes(address) ? Response.json({}, { status: 500 }) : answer(url, init),
    );
    await print.onPrintCheck();
    expect(steps()).toEqual(expected);
    expect(opened.mock.calls).toHaveLength(0);
    expect(check.isOnPaper).toBe(false);
    expect(print.printing.isRunning).toBe(false);
    expect(check.isUIDirty()).toEqual(address === '/save?');
    expect(check.checkParameters.printLocationType?.value).toBe(
      address === '/save?' ? 'VANDREL' : 'COMPANY',
    );
  },
);

test('Hundreds of printed checks are all marked as printed, with URLs short enough for the server', async () => {
  const { fetch } = await openPayroll({ client: catering, headcount: 400 });
  vi.spyOn(window, 'open').mockReturnValue({} as Window);
  const print = new PrintListController();
  await print.history.run();
  print.show('history');
  const rows = () => print.workers(print.payPeriod!);
  await new Promise<void>((done) => rows().then((all) => print.printing.run(all, false, done)));
  const all = await rows();
  expect(all.length).toBeGreaterThan(300);
  expect(all.every(({ isPrinted }) => isPrinted)).toBe(true);
  expect(Math.max(...fetch.mock.calls.map(([address]) => `${address}`.length))).toBeLessThan(2000);
});
