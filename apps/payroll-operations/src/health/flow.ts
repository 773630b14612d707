import { dashboardAddress, dashboardAppOf } from '@vandrel/framework/dashboard-address';
import { appContext, GlobalStateService, openApp, trustedContext } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { pageVariables } from '@vandrel/framework/page';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { SubappManager } from '@vandrel/framework/subapps';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import type { LaunchContext } from '@vandrel/payroll/launch';
import { appIds } from '../shared/app-ids';

/** Where somebody has begun to look into a payroll's issues: it decides which ways they are offered. */
export interface PayrollHealthSourceFlags {
  isFromPayrollHealthEmailView?: boolean;
  isFromIntelligentDashboardView?: boolean;
  isFromPayrollTileView?: boolean;
  /** The payroll that was to be started. It opens once its issues are settled, or left. */
  payPeriod?: LaunchContext['payPeriod'];
  /** Where it was left for them, if it had been started. */
  destination?: LaunchContext['destination'];
  /** They have chosen this among the issues, and not elsewhere. */
  isFromIssues?: boolean;
}

/** What the next application is told, so that it offers the same ways. */
const getSourceAppContext = (flags: PayrollHealthSourceFlags) => ({
  isFromPayrollHealthEmail: flags.isFromPayrollHealthEmailView === true,
  ...flags,
});
const withSourceAppContext = <C extends object>(context: C, flags: PayrollHealthSourceFlags) => ({
  ...context,
  ...getSourceAppContext(flags),
});
const toPreflightContext = (caid: string | undefined, flags: PayrollHealthSourceFlags) => withSourceAppContext({ caid }, flags);

/** The card on the dashboard has a name of its own for it. */
const sourceIn = (context: PayrollHealthSourceFlags & { isFromPayrollTile?: boolean }): PayrollHealthSourceFlags => ({
  ...(context.isFromIntelligentDashboardView && { isFromIntelligentDashboardView: true }),
  ...((context.isFromPayrollTileView || context.isFromPayrollTile) && { isFromPayrollTileView: true }),
  ...(context.payPeriod && { payPeriod: context.payPeriod }),
  ...(context.destination && { destination: context.destination }),
  ...(context.isFromIssues && { isFromIssues: true }),
});

/** The ways from one screen of payroll health to the next, and out. */
export class HealthFlow {
  private readonly globalState = inject(GlobalStateService);
  /** Kept with the entry of the browser's history: a reload and the way back know it. The e-mail's link opens a page of its own. */
  source: PayrollHealthSourceFlags = {};
  /** Whoever opens a screen may have a name for it. */
  title: string | undefined = undefined;
  private place: Place | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    this.source = isFromEmail() ? { isFromPayrollHealthEmailView: true } : (keptScreenState('source', place) ?? {});
    this.title = keptScreenState('title', place);
    return inject(SubappManager).registerSubapp(this, { id: place.id, load: async (_change, context) => this.begin(context) });
  }

  get isFromEmail(): boolean {
    return this.source.isFromPayrollHealthEmailView === true;
  }

  /** They have come out of the middle of a payroll, and want to go on there. */
  get isFromPayroll(): boolean {
    return this.source.destination !== undefined;
  }
  /** The e-mail leads to nothing but the issues. */
  get isFromIssues(): boolean {
    return this.isFromEmail || this.source.isFromIssues === true;
  }

  openIssues(): void {
    openApp(appIds.PAYROLL_REMEDIATION, toPreflightContext(this.caid, this.source));
  }
  /** To what settles an issue. */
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
