import { inject, provide } from '@vandrel/framework/injector';
import { addManifests, component, findScreen } from '@vandrel/framework/manifests';
import type { ClientPayrollData } from '@vandrel/payroll/records';
import { answerLazyload } from '@vandrel/quon/answer-lazyload';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { PayrollDataService } from '../data/payroll-data-service';
import { PayrollStage } from '../stage/payroll-stage';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { importComponent } from './ai-import';
import { type ImportResult, PayrollITTView } from './payroll-itt-view';

test('the import is told where it stands; what it ends with shows in pay entry, with the checks that it has saved', async () => {
  const log: unknown[] = [];
  provide(PayrollStage, { show: async (view) => void log.push(view) } as Partial<PayrollStage> as PayrollStage);
  provide(PayEntryStateManager, { reload: async () => void log.push('reloaded') } as Partial<PayEntryStateManager> as PayEntryStateManager);
  inject(PayrollState).client = { caid: 'A1', displayId: '1', displayName: 'Bakery' };
  const clientPayrollData = { earningsLayouts: [{ id: 'L1' }] } as ClientPayrollData;
  provide(PayrollDataService, { getClientPayrollData: async () => clientPayrollData } as Partial<PayrollDataService> as PayrollDataService);
  const load = vi.fn<(state: unknown, context: unknown, host: { submitPayrollFn(result: ImportResult): Promise<void> }) => Promise<void>>();
  addManifests({
    components: {
      [importComponent]: component(
        async () =>
          function Import({ lifecycle }) {
            lifecycle.load = load;
            return null;
          },
      ),
    },
  });
  const end = answerLazyload(document, (id) => findScreen('components', id));
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(<PayrollITTView />);
  await vi.waitFor(() => expect(load).toHaveBeenCalledOnce());
  const [, context, { submitPayrollFn }] = load.mock.calls[0]!;
  expect(context).toEqual({ launchSource: 'START_PAYROLL_VIEW', hasMinutesTimePreference: false });

  await submitPayrollFn({ view: 'gone', tempFilterId: 'F1', tempFilterName: 'Imported', tempLayoutId: 'L1' });
  const { overrideFilterId, overrideFilterName, overrideLayoutId, clientPayrollData: known } = inject(PayrollState);
  expect([known, log, overrideFilterId, overrideFilterName, overrideLayoutId]).toEqual([
    clientPayrollData,
    ['reloaded', 'PAYROLL_ENTRY_VIEW'],
    'F1',
    'Imported',
    'L1',
  ]);
  root.unmount();
  end();
});
