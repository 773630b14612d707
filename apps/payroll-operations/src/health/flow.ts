import { dashboardAddress, dashboardAppOf } from '@vandrel/framework/dashboard-address';
import {
  appContext,
  GlobalStateService,
  openApp,
  trustedContext,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { pageVariables } from '@vandrel/framework/page';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { SubappManager } from '@vandrel/framework/subapps';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import type { LaunchContext } from '@vandrel/payroll/launch';
import { appIds } from '../shared/app-ids';

/**
 * From where the user opened the payroll's issues. This decides which buttons and links they get.
 */
export interface PayrollHealthSourceFlags {
  isFromPayrollHealthEmailView?: boolean;
  isFromIntelligentDashboardView?: boolean;
  isFromPayrollTileView?: boolean;
  /** The payroll that the user wanted to start. It opens once its issues are settled or skipped. */
  payPeriod?: LaunchContext['payPeriod'];
  /** The page of the payroll on which the user left it, if it had already been started. */
  destination?: LaunchContext['destination'];
  /** True if the user opened this screen from the list of issues. */
  isFromIssues?: boolean;
}

/**
 * Adds the source to the next application's context, so that it offers the same buttons and links.
 */
const getSourceAppContext = (flags: PayrollHealthSourceFlags) => ({
  isFromPayrollHealthEmail: flags.isFromPayrollHealthEmailView === true,
  ...flags,
});
const withSourceAppContext = <C extends object>(context: C, flags: PayrollHealthSourceFlags) => ({
  ...context,
  ...getSourceAppContext(flags),
});
const toPreflightContext = (caid: string | undefined, flags: PayrollHealthSourceFlags) =>
  withSourceAppContext({ caid }, flags);

/** Reads the source from a context. The dashboard's payroll card uses another name for its flag. */
const sourceIn = (
  context: PayrollHealthSourceFlags & { isFromPayrollTile?: boolean },
): PayrollHealthSourceFlags => ({
  ...(context.isFromIntelligentDashboardView && { isFromIntelligentDashboardView: true }),
  ...((context.isFromPayrollTileView || context.isFromPayrollTile) && {
    isFromPayrollTileView: true,
  }),
  ...(context.payPeriod && { payPeriod: context.payPeriod }),
  ...(context.destination && { destination: context.destination }),
  ...(context.isFromIssues && { isFromIssues: true }),
});

/** Navigation between the screens that settle payroll issues, and out of them. */
export class HealthFlow {
  private readonly globalState = inject(GlobalStateService);
  /**
   * Stored in the browser's history entry, so it is still known after a reload or when the user
   * goes back. The link in the e-mail opens a page without this entry.
   */
  source: PayrollHealthSourceFlags = {};
  /** The application that opens a screen may give it another title. */
  title: string | undefined = undefined;
  private place: Place | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.source = isFromEmail()
      ? { isFromPayrollHealthEmailView: true }
      : (keptScreenState('source', place) ?? {});
    this.title = keptScreenState('title', place);
    return inject(SubappManager).registerSubapp(this, {
      id: place.id,
      load: async (_change, context) => this.begin(context),
    });
  }

  get isFromEmail(): boolean {
    return this.source.isFromPayrollHealthEmailView === true;
  }

  /** True if the user came from a started payroll, and wants to continue there. */
  get isFromPayroll(): boolean {
    return this.source.destination !== undefined;
  }
  /**
   * True if the user came from the list of issues, or by the e-mail's link. That link only opens
   * issues.
   */
  get isFromIssues(): boolean {
    return this.isFromEmail || this.source.isFromIssues === true;
  }

  openIssues(): void {
    openApp(appIds.PAYROLL_REMEDIATION, toPreflightContext(this.caid, this.source));
  }
  /** Opens the application that settles an issue. */
  openRemediation(app: string): void {
    openApp(app, { ...toPreflightContext(this.caid, this.source), isFromIssues: true });
  }
  openPayroll(): void {
    openApp(appIds.PAYROLL_HTML, toPreflightContext(this.caid, this.source));
  }
  openDashboard(): void {
    const apps = new Set(this.globalState.getAvailable('app').map(({ id }) => id));
    const { DASHBOARD_ADMINT } = appIds;
    if (isStaff()) openApp(DASHBOARD_ADMINT, { caid: this.caid });
    else if (this.isFromEmail) location.assign(dashboardAddress(location, apps));
    else openApp(dashboardAppOf(apps), { caid: this.caid });
  }

  private get caid() {
    return this.place?.company?.caid;
  }

  private begin(given: unknown) {
    const context = appContext<PayrollHealthSourceFlags>(given);
    if (!context) return;
    this.title = trustedContext<{ headerTitle?: string }>(given)?.headerTitle;
    if (this.place && this.title) keepScreenState('title', this.place, this.title);
    if (isFromEmail()) return;
    this.source = sourceIn(context);
    if (this.place) keepScreenState('source', this.place, this.source);
  }
}

const isFromEmail = () => pageVariables.get('isPayrollHealthView') === 'true';
