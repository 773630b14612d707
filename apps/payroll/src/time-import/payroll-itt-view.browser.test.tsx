import { draw } from '@vandrel/framework/fixtures';
import { inject, provide } from '@vandrel/framework/injector';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { addManifests, findScreen, lazyHostedComponent } from '@vandrel/framework/manifests';
import type { ImportContext, ImportHost } from '@vandrel/payroll/launch';
import type { ClientPayrollData } from '@vandrel/payroll/records';
import { answerLazyload } from '@vandrel/quon/answer-lazyload';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { timeImportComponentId } from '../services/import-offer';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollDataService } from '../state/payroll-data-service';
import { PayrollState } from '../state/payroll-state';
import { PayrollStage } from '../steps/payroll-stage';
import { PayrollITTView } from './payroll-itt-view';

test('Finishing a time import opens pay entry with the saved checks', async () => {
  const log: unknown[] = [];
  const isOffline = { current: true };
  provide(PayrollStage, { show: async (view: string) => void log.push(view) } as never);
  provide(PayEntryStateManager, {
    reload: async () => {
      if (isOffline.current) throw new Error('Offline');
      log.push('reloaded');
      return true;
    },
  });
  const state = inject(PayrollState);
  state.client = { caid: 'A1', displayId: '1', displayName: 'Bakery' };
  state.selectedPayPeriod = { primaryId: { entityKey: 'P1' } };
  const clientPayrollData = { earningsLayouts: [{ id: 'L1' }] } as ClientPayrollData;
  provide(PayrollDataService, { getClientPayrollData: async () => clientPayrollData });
  const load = vi.fn<(state: unknown, context: ImportContext, host: ImportHost) => Promise<void>>();
  addManifests({
    components: {
      [timeImportComponentId]: lazyHostedComponent(
        async () =>
          function Import({ lifecycle }) {
            lifecycle.load = load;
            return null;
          },
      ),
    },
  });
  const end = answerLazyload(document, (id) => findScreen('components', id));
  const root = draw(<PayrollITTView />);
  await expect.poll(() => load).toHaveBeenCalledOnce();
  const [, context, { payPeriodId, submitPayrollFn }] = load.mock.calls[0]!;
  expect(payPeriodId).toBe('P1');
  expect(context).toEqual({ launchSource: 'START_PAYROLL_VIEW', hasMinutesTimePreference: false });

  const message = {
    id: '7',
    severity: 'warning' as const,
    title: 'Ana Ruiz',
    description: 'Not saved',
  };
  const result = {
    view: 'gone',
    messages: [message],
    tempFilterId: 'F1',
    tempFilterName: 'Imported',
    tempLayoutId: 'L1',
  };
  // The import offers a retry. If it continued with the old payees, it would look as if nothing had
  // been saved.
  await expect(submitPayrollFn(result)).rejects.toThrow('Offline');
  expect(log).toEqual([]);
  isOffline.current = false;
  await submitPayrollFn(result);
  const { overrideFilterId, overrideFilterName, overrideLayoutId } = state;
  expect(state.clientPayrollData).toEqual(clientPayrollData);
  expect(log).toEqual(['reloaded', 'PAYROLL_ENTRY_VIEW']);
  expect(overrideFilterId).toBe('F1');
  expect(overrideFilterName).toBe('Imported');
  expect(overrideLayoutId).toBe('L1');

  const late = submitPayrollFn({ ...result, tempFilterId: 'F2' });
  state.selectedPayPeriod = { primaryId: { entityKey: 'P2' } };
  await late;
  // Another payroll is open by now. The import must not change it or its view.
  expect(state.overrideFilterId).toBe('F1');
  expect(log.at(-1)).toBe('reloaded');

  root.render(<QelMessages id="vandrel.app.payroll.header.messages" />);
  await expect.element(page.getByText('Ana Ruiz')).toBeVisible();
  await expect.element(page.getByText('Not saved')).toBeVisible();
  root.unmount();
  end();
});
