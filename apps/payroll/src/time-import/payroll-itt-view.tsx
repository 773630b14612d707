import { useController } from '@vandrel/framework/controller';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { type MessageStatus, VandrelMessage } from '@vandrel/framework/messages';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type {
  ImportContext,
  ImportHost,
  ImportMessage,
  ImportResult,
} from '@vandrel/payroll/launch';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { timeImportComponentId } from '../services/import-offer';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollDataService } from '../state/payroll-data-service';
import { PayrollState } from '../state/payroll-state';
import { PayrollStage } from '../steps/payroll-stage';
import { StageActions } from '../steps/stage-actions';
import { isViewId, viewFor } from '../steps/views';

const { PAYROLL_ENTRY_VIEW, PAYROLL_HEADER_M3_HANDLER_ID, START_PAYROLL_VIEW } =
  PayrollApplicationConstants;

class PayrollITTViewController {
  private readonly state = inject(PayrollState);
  private readonly entry = inject(PayEntryStateManager);
  private readonly stage = inject(PayrollStage);
  private readonly data = inject(PayrollDataService);
  /** Created only once, because a new array would load the import again. */
  readonly loadArguments: readonly [company: unknown, ImportContext, ImportHost];

  constructor() {
    const context = {
      launchSource: START_PAYROLL_VIEW,
      hasMinutesTimePreference: inject(PayrollTimeFormatterService).getMinutesPref(),
    };
    this.loadArguments = [
      // After a page reload, this view is rendered while the navigation to it is still running.
      inject(GlobalStateService).getComingState(),
      context,
      { payPeriodId: this.state.key.payPeriodId, submitPayrollFn: this.submitPayrollFn },
    ];
  }

  /**
   * Called after the import has saved its checks, and perhaps created a filter and a layout for
   * them. If this rejects, the import offers a retry.
   */
  private readonly submitPayrollFn = async ({
    view,
    messages,
    ...result
  }: ImportResult): Promise<void> => {
    const { key } = this.state;
    const [clientPayrollData] = await Promise.all([
      this.data.getClientPayrollData(key.clientId),
      this.entry.reload(),
    ]);
    if (!this.state.isOpen(key)) return;
    runInAction(() => {
      this.state.clientPayrollData = clientPayrollData;
      this.state.overrideFilterId = result.tempFilterId;
      this.state.overrideFilterName = result.tempFilterName;
      this.state.overrideLayoutId = result.tempLayoutId;
    });
    await this.stage.show(isViewId(view) ? view : PAYROLL_ENTRY_VIEW);
    if (messages.length > 0)
      inject(ServerMessageService).areas.show(PAYROLL_HEADER_M3_HANDLER_ID, {
        messages: messages.map(messageOf),
      });
  };

  /** Returns to the start view, or to pay entry if the payroll has been started. */
  readonly leave = () => {
    const { selectedPayPeriod, savedTotals } = this.state;
    return this.stage.show(viewFor(selectedPayPeriod!, savedTotals.checkCount > 0));
  };
}

const statuses = {
  error: 'ERROR',
  warning: 'WARNING',
  info: 'INFORMATION',
} as const satisfies Record<string, MessageStatus>;
const messageOf = ({ severity, title, description }: ImportMessage) =>
  new VandrelMessage(undefined, description, statuses[severity], [], title);

export function PayrollITTView() {
  const { loadArguments, leave } = useController(() => new PayrollITTViewController());
  return (
    <>
      <StageActions>
        <QelButton text="qel.core.label.back" onClick={() => void leave()} />
      </StageActions>
      <QelZrtLazyload component={timeImportComponentId} loadArguments={loadArguments} />
    </>
  );
}
