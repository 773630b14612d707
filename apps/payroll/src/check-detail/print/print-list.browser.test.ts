import { provide } from '@vandrel/framework/injector';
import { INotificationService } from '@vandrel/framework/notifications';
import { printService } from '@vandrel/payroll/printing';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { catering } from '../../companies-for-tests';
import { openPayroll } from '../../payroll-for-tests';
import { showDrawers } from '../../screens-for-tests';

test('a check that a colleague has printed meanwhile is printed again only if somebody wants that', async () => {
  const { book, state, sent } = await openPayroll({ client: catering });
  const displaySingleMessage = vi.fn(async () => ({ value: 'CANCEL' }));
  provide(INotificationService, { displaySingleMessage } as never);
  const opened = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  onTestFinished(() => opened.mockRestore());
  await showDrawers().openPrintListDrawer({});
  await page.getByRole('tab', { name: 'Processed payrolls' }).click();
  const [first] = page.getByRole('checkbox', { name: /^Select .+, / }).all();
  await first!.click();

  const last = book.payPeriods.findLast(({ payPeriodStatusType }) => payPeriodStatusType.id === 'RELEASED')!;
  const ids = book.allChecks(last).map(({ check }) => check.id.entityKey);
  await printService.postPrintedCheckIds({
    clientId: state.key.clientId,
    payPeriodId: last.primaryId.entityKey,
    printedThirdPartyCheckPks: '',
    printedWorkerCheckPks: ids.join(),
  });
  const print = page.getByRole('button', { name: 'Print 1 check' });
  await print.click();
  await expect.poll(() => displaySingleMessage.mock.calls.length).toBe(1);
  await expect.element(print).not.toHaveAttribute('aria-busy');
  expect(sent('onsiteChecksPDF')).toEqual([]);
  displaySingleMessage.mockResolvedValue({ value: 'CONFIRM' });
  await print.click();
  await expect.poll(() => sent('onsiteChecksPDF').length).toBe(1);
});
