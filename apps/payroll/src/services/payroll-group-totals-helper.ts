import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { PayrollApplicationConstants } from '../constants';
import { type Totals, zeroTotals } from '../model/payroll-payee';
import { type GroupTotalsRequest, LoadGroupTotalsDataService } from './pay-entry-services';
import { PayrollAnalytics } from './payroll-analytics';

const { GROUP_TOTALS_ACTION_INITIAL, GROUP_TOTALS_ACTION_UPDATE } = PayrollApplicationConstants;

export type GroupTotalsResult = (Totals & { isError?: false }) | { isError: true };

/**
 * Loads the service's totals. The totals that follow each keystroke are in `PayEntryStateManager`.
 */
export class PayrollGroupTotalsHelper {
  static readonly registeredName = 'PayrollGroupTotalsHelper';
  private readonly data = inject(LoadGroupTotalsDataService);
  private readonly analytics = inject(PayrollAnalytics);
  private readonly logger = Logger.get('vandrel.app.payroll.PayrollGroupTotalsHelper');

  async loadGroupTotals(
    request: GroupTotalsRequest,
    skipWithoutRefresh = false,
  ): Promise<GroupTotalsResult> {
    if (!request.refreshTotals && skipWithoutRefresh) return this.getZeroTotal();
    if (request.refreshTotals) this.analytics.setGroupTotalsLoadStart(actionOf(request));
    return this.getGroupTotals(request);
  }

  async getGroupTotals(request: GroupTotalsRequest): Promise<GroupTotalsResult> {
    try {
      return await this.data.loadGroupTotals(request);
    } catch (error) {
      this.logger.error('payroll totals load stopped because:', error);
      return { isError: true };
    }
  }

  getZeroTotal(): GroupTotalsResult {
    return zeroTotals;
  }
}

function actionOf({ responseStatus, workerPKs, vendorPKs }: GroupTotalsRequest): string {
  const isFirst = responseStatus
    ? responseStatus === 'LOADED'
    : !workerPKs?.length && !vendorPKs?.length;
  return isFirst ? GROUP_TOTALS_ACTION_INITIAL : GROUP_TOTALS_ACTION_UPDATE;
}
