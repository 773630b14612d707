import { settingsRights } from '@vandrel/company/codes';
import {
  type DrawerClosedEvent,
  type DrawerContexts,
  DrawerManager,
} from '@vandrel/framework/drawers';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import type { Remover } from '@vandrel/framework/remover';
import type { AgencyInfo } from '@vandrel/payroll/records';

/** The type of the context of a drawer, as the manifest declares it. */
type Context<Name extends string> = DrawerContexts[`vandrel.app.payroll.drawer.${Name}` &
  keyof DrawerContexts];

/** Opens the drawers of payroll, and those of other applications that payroll uses. */
export class PayrollDrawerHelper {
  static readonly registeredName = 'payrollDrawerHelper';
  private readonly drawers = inject(DrawerManager);
  readonly CHECK_DETAILS_DRAWER_ID = 'vandrel.app.payroll.drawer.checkDetail';
  readonly MORE_OPTIONS_DRAWER_ID = 'vandrel.app.payroll.drawer.moreOptions';
  readonly CHECK_PREVIEW_ID = 'vandrel.app.payroll.drawer.checkPreview';
  readonly PAYALL_DRAWER_ID = 'vandrel.app.payroll.drawer.payAll';
  readonly ADD_PAYEES_DRAWER_ID = 'vandrel.app.payroll.drawer.addPayees';
  readonly FILTERS_DRAWER_ID = 'vandrel.app.payroll.drawer.payeeFilters';
  readonly VENDOR_DRAWER_ID = 'vandrel.app.company.drawers.vendor';
  readonly PACKAGES_DRAWER_ID = 'vandrel.app.company.drawers.packages';
  readonly NEW_JOB_DRAWER_ID = 'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer';

  /**
   * True while a drawer opens that belongs to the open check. The user isn't asked about unsaved
   * pay then.
   */
  isCovering = false;

  /**
   * True if the portal has this drawer. Some belong to applications that aren't always installed.
   * Check this before you show a button for it.
   */
  has(drawerId: string): boolean {
    return findScreen('drawers', drawerId) !== undefined;
  }

  /**
   * True if the drawer for delivery packages exists, and the user may see the company's settings.
   */
  get hasPackages(): boolean {
    return this.has(this.PACKAGES_DRAWER_ID) && this.mayDo(settingsRights.packages).visible;
  }
  get hasNewJob(): boolean {
    const { enabled, enableFull } = this.mayDo(settingsRights.jobs);
    return this.has(this.NEW_JOB_DRAWER_ID) && (enabled || enableFull);
  }

  /** Opens the drawer for `PayrollState.selectedCheck`. */
  openCheckDetailsDrawer(): Promise<void> {
    return this.open(this.CHECK_DETAILS_DRAWER_ID, {});
  }
  /** Opens the drawer for standard pay. It returns a `PayAllAnswer`. Settle unsaved pay first. */
  openPayAllDrawer(context: Context<'payAll'>): Promise<void> {
    return this.open(this.PAYALL_DRAWER_ID, context);
  }
  /** Opens the drawer to add payees. It returns an `AddPayeesAnswer`. */
  openAddPayeesDrawer(context: Context<'addPayees'> = {}): Promise<void> {
    return this.open(this.ADD_PAYEES_DRAWER_ID, context);
  }
  openEditPayPeriodDrawer(): Promise<void> {
    return this.open('vandrel.app.payroll.drawer.editPayPeriod', {});
  }
  openMoreOptionsDrawer(): Promise<void> {
    return this.open(this.MORE_OPTIONS_DRAWER_ID, {});
  }
  openAutoDistributionDrawer(context: Context<'autoDistribution'>): Promise<void> {
    return this.cover('vandrel.app.payroll.drawer.autoDistribution', context);
  }
  openAssignmentsDrawer(context: Context<'assignments'>): Promise<void> {
    return this.cover('vandrel.app.payroll.drawer.assignments', context);
  }
  /** Opens the drawer that shows the check as the service would calculate it. */
  openCheckPreviewDrawer(context: Context<'checkPreview'>): Promise<void> {
    return this.cover(this.CHECK_PREVIEW_ID, context);
  }
  openManageReportsDrawer(context: Context<'manageReports'>): Promise<void> {
    return this.open('vandrel.app.payroll.drawer.manageReports', context);
  }
  openQuickPaymentOptionsDrawer(context: Context<'quickPaymentOptions'>): Promise<void> {
    return this.open('vandrel.app.payroll.drawer.quickPaymentOptions', context);
  }

  openPreferencesDrawer(): Promise<void> {
    return this.open('vandrel.app.payroll.drawer.payrollPreferences', {});
  }
  /** `previousView` is the payroll center or pay entry. */
  openPayrollOptionsDrawer(previousView: string): Promise<void> {
    return this.open('vandrel.app.payroll.drawer.payrollOptions', { previousView });
  }
  openEarningsLayoutsDrawer(context: Context<'earningsLayouts'>): Promise<void> {
    return this.open('vandrel.app.payroll.drawer.earningsLayouts', context);
  }
  openFiltersDrawer(context: Context<'payeeFilters'>): Promise<void> {
    return this.open(this.FILTERS_DRAWER_ID, context);
  }

  openPrintListDrawer(context: Context<'printList'> = {}): Promise<void> {
    return this.open('vandrel.app.payroll.drawer.printList', context);
  }
  openPrintLogDrawer(): Promise<void> {
    return this.open('vandrel.app.payroll.drawer.printLog', {});
  }

  openVendorDrawer(agencyInfo: AgencyInfo, fromPayEntry: boolean): Promise<void> {
    return this.open(this.VENDOR_DRAWER_ID, { agencyInfo, fromPayEntry });
  }
  /** Opens the drawer for a new job. It sends an "ADD_NEW_JOB_EVENT" when it closes. */
  openNewJobDrawer(context: object): Promise<void> {
    return this.cover(this.NEW_JOB_DRAWER_ID, context);
  }
  openPackagesDrawer(drawerLocation: string, context: object): Promise<void> {
    return this.open(this.PACKAGES_DRAWER_ID, { ...context, drawerLocation });
  }

  /** Opens in the area of the list panel, like the next one. */
  openPayrollDetailsDrawer(incomingDrawerContext: Context<'viewDetailsDrawer'>): Promise<void> {
    return this.drawers.pushDrawer(
      'vandrel.app.payroll.drawer.viewDetailsDrawer',
      this.drawers.LIST_PANEL_DRAWER,
      {
        incomingDrawerContext,
      },
    );
  }
  openWireThresholdDrawer(
    incomingDrawerContext: Context<'wireThreshold'> | undefined,
  ): Promise<void> {
    return this.drawers.pushDrawer(
      'vandrel.app.payroll.drawer.wireThreshold',
      this.drawers.LIST_PANEL_DRAWER,
      { incomingDrawerContext },
    );
  }

  onDrawerOpen(drawerId: string, opened: () => void): Remover {
    return this.drawers.onDrawerOpen(drawerId, opened);
  }
  /**
   * Calls `closed` when this drawer closes. `payload.outgoingDrawerContext` of the event has what
   * the drawer returned.
   */
  onDrawerClosed(drawerId: string, closed: (event: DrawerClosedEvent) => void): Remover {
    return this.drawers.onDrawerClosed(drawerId, closed);
  }

  private mayDo(code: string) {
    return inject(ClientEntitlementsService)
      .getFormSecurity(workingCompany()?.caid ?? '')
      .getCompPerms(code);
  }

  /** Opens a drawer that belongs to the open check. The check doesn't have to be saved first. */
  private async cover(drawerId: string, context: object): Promise<void> {
    this.isCovering = true;
    await this.open(drawerId, context).finally(() => {
      this.isCovering = false;
    });
  }
  private open(drawerId: string, incomingDrawerContext: object): Promise<void> {
    return this.drawers.pushDrawer(drawerId, this.drawers.APP_DRAWER, { incomingDrawerContext });
  }
}
