import { type DrawerClosedEvent, DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import type { Remover } from '@vandrel/framework/remover';
import type { ChecksItem } from '../model/checks-item';
import type { PayrollCheck } from '../model/payroll-check';
import type { Withholding } from '../model/withholding';
import type { AgencyInfo, PayPeriod } from '../remote';

export const payrollDrawer = (name: string) => `vandrel.app.payroll.drawer.${name}`;

/** Opens the drawers of a payroll, and those of other applications that a payroll leads to. */
export class PayrollDrawerHelper {
  static readonly registeredName = 'payrollDrawerHelper';
  readonly CHECK_DETAILS_DRAWER_ID = payrollDrawer('checkDetail');
  readonly MORE_OPTIONS_DRAWER_ID = payrollDrawer('moreOptions');
  readonly CHECK_PREVIEW_ID = payrollDrawer('checkPreview');
  readonly PAYALL_DRAWER_ID = payrollDrawer('payAll');

  constructor(private readonly drawers = inject(DrawerManager)) {}

  /** For the check that is selected in the payroll's state. */
  openCheckDetailsDrawer(context: { newJob?: unknown } = {}): Promise<void> {
    return this.open(this.CHECK_DETAILS_DRAWER_ID, context);
  }
  openPayAllDrawer(context: { workerPK: readonly string[]; payPeriod: PayPeriod; gridLayout: string }): Promise<void> {
    return this.open(this.PAYALL_DRAWER_ID, context);
  }
  openAutoDistributionDrawer(context: { selectedCheck: PayrollCheck; fromDrawer: boolean; isGrid: boolean }): Promise<void> {
    return this.open(payrollDrawer('autoDistribution'), context);
  }
  openStateAllocationDrawer(stateWithholdings: readonly Withholding[], taxComponent: object, name: string): Promise<void> {
    return this.open(payrollDrawer('stateAllocation'), { stateWithholdings, taxComponent, name });
  }
  openLocalPercentOfEarningsTaxedDrawer(localWithholdings: readonly Withholding[], taxComponent: object, name: string): Promise<void> {
    return this.open(payrollDrawer('localPercentOfEarningsTaxed'), { localWithholdings, taxComponent, name });
  }
  openManageReportsDrawer(context: object): Promise<void> {
    return this.open(payrollDrawer('manageReports'), context);
  }
  openQuickPaymentOptionsDrawer(context: object): Promise<void> {
    return this.open(payrollDrawer('quickPaymentOptions'), context);
  }

  openPartyDrawer(partyItem: ChecksItem['partyItem'], { tab, tabContext }: { tab?: string; tabContext?: object } = {}): Promise<void> {
    return this.open('vandrel.app.party.drawer.person', { partyItem, tab, tabContext });
  }
  openVendorDrawer(agencyInfo: AgencyInfo, fromPayEntry: boolean): Promise<void> {
    return this.open('vandrel.app.company.drawers.vendor', { agencyInfo, fromPayEntry });
  }
  openPackagesDrawer(drawerLocation: string, context: object): Promise<void> {
    return this.open('vandrel.app.company.drawers.packages', { ...context, drawerLocation });
  }

  onDrawerOpen(drawerId: string, opened: () => void): Remover {
    return this.drawers.onDrawerOpen(drawerId, opened);
  }
  /** The event's `payload.outgoingDrawerContext` is what the drawer has handed back. */
  onDrawerClosed(drawerId: string, closed: (event: DrawerClosedEvent) => void): Remover {
    return this.drawers.onDrawerClosed(drawerId, closed);
  }

  private open(drawerId: string, incomingDrawerContext: object): Promise<void> {
    return this.drawers.pushDrawer(drawerId, this.drawers.APP_DRAWER, { incomingDrawerContext });
  }
}
