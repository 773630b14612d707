import { useController } from '@vandrel/framework/controller';
import { ValidationError } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import type { ServerMessage } from '@vandrel/framework/messages';
import { M3Service } from '@vandrel/framework/server-messages';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { PayrollDataService } from '../data/payroll-data-service';
import { PayrollStage } from '../stage/payroll-stage';
import { isViewId } from '../stage/views';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { importComponent } from './ai-import';

const { PAYROLL_ENTRY_VIEW, PAYROLL_HEADER_M3_HANDLER_ID, START_PAYROLL_VIEW } = PayrollApplicationConstants;

/** What the import hands over at its end: the next view, with messages, a filter and a layout for it. */
export interface ImportResult {
  view?: string;
  messages?: ServerMessage[];
  tempFilterId?: string;
  tempFilterName?: string;
  tempLayoutId?: string;
}

export class PayrollITTViewController {
  /** Made once: another array would load the import again. */
  readonly loadArguments: readonly unknown[];

  constructor(
    private readonly state = inject(PayrollState),
    private readonly entry = inject(PayEntryStateManager),
    private readonly stage = inject(PayrollStage),
    private readonly data = inject(PayrollDataService),
  ) {
    const context = { launchSource: START_PAYROLL_VIEW, hasMinutesTimePreference: state.payrollPreferences.minutesPreference ?? false };
    this.loadArguments = [inject(GlobalStateService).getState(), context, { submitPayrollFn: this.submitPayrollFn }];
  }

  /** By then the import has saved its checks, and may have made a layout for them. */
  private readonly submitPayrollFn = async ({ view, messages = [], ...result }: ImportResult): Promise<void> => {
    const tell = inject(M3Service).createDefaultHandler(PAYROLL_HEADER_M3_HANDLER_ID);
    runInAction(() => {
      this.state.overrideFilterId = result.tempFilterId;
      this.state.overrideFilterName = result.tempFilterName;
      this.state.overrideLayoutId = result.tempLayoutId;
    });
    await Promise.all([this.entry.reload(), this.reloadLayouts()]).catch(tell);
    await this.stage.show(isViewId(view) ? view : PAYROLL_ENTRY_VIEW);
    if (messages.length > 0) tell(new ValidationError('', { severity: 'NONE', messageGroup: { messages } }));
  };

  private async reloadLayouts() {
    const clientPayrollData = await this.data.getClientPayrollData(this.state.key.clientId);
    runInAction(() => {
      this.state.clientPayrollData = clientPayrollData;
    });
  }
}

/** The import of time, in place of typing it. */
export function PayrollITTView() {
  const { loadArguments } = useController(() => new PayrollITTViewController());
  return <QelZrtLazyload component={importComponent} loadArguments={loadArguments} />;
}
