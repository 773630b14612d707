import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { DrawerManager } from '@vandrel/framework/drawers';
import { isQuiet } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { appContext, GlobalStateService, type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { SubappManager } from '@vandrel/framework/subapps';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import type { ComponentType } from 'react';
import { PayrollApplicationConstants } from '../constants';
import { CheckUtility } from '../services/check-utility';
import { PayrollAnalytics } from '../services/payroll-analytics';
import { type PayrollClient, PayrollState } from '../state/payroll-state';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';
import { applicationId, isOurAddress, type LaunchContext, type Place, placeInAddress, placeInLaunch, whenHere, writePlace } from './place';
import { type Step, steps, type ViewId, viewFor, views, way } from './views';

const { PAYROLL_CENTER } = PayrollApplicationConstants;

/** What stands on the stage: the payroll center, or a view of the payroll that is open. */
export class PayrollStage {
  static readonly registeredName = 'PayrollStage';
  client: PayrollClient | undefined = undefined;
  /** Where the user is or is being taken, even if that fails. Undefined is the payroll center. */
  place: Place | undefined = undefined;
  view: { id: ViewId; View: ComponentType } | undefined = undefined;
  hasFailed = false;
  /** The application that has opened this one, until the user goes on from there. */
  private origin: string | undefined = undefined;
  private isAsking = false;
  /** The last place that back, forward or a typed address has asked for. */
  private followed: Place | undefined = undefined;
  private readonly moves = latest();

  constructor(
    private readonly state = inject(PayrollState),
    private readonly payrolls = inject(SinglePayrollInitializeManager),
    private readonly checks = inject(CheckUtility),
    private readonly forms = inject(FormManager),
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect() {
    return [
      inject(SubappManager).registerSubapp(this, { id: applicationId, load: this.load }),
      this.checks.connect(),
      hashQuery.watch(this.followAddress),
      this.close,
    ];
  }

  /** How the stepper shows a step, seen from the view that is shown. */
  statusOf(step: Step): 'complete' | 'active' | 'incomplete' {
    const distance = this.view ? steps.indexOf(step) - steps.indexOf(views[this.view.id].step) : 1;
    if (distance < 0 || !this.state.isOpenForEntry) return 'complete';
    return distance === 0 ? 'active' : 'incomplete';
  }

  get hasNext(): boolean {
    return this.neighbour(1) !== undefined;
  }
  next(): Promise<void> {
    return this.show(this.neighbour(1));
  }
  back(): Promise<void> {
    return this.show(this.neighbour(-1));
  }
  /** Goes to another view of the open payroll. */
  async show(view: ViewId | undefined): Promise<void> {
    if (view && this.place) await this.go({ ...this.place, view });
  }
  openPayroll(payPeriodId: string): Promise<void> {
    return this.go({ payPeriodId });
  }
  toCenter(): Promise<void> {
    return this.go(undefined);
  }
  retry(): Promise<void> {
    return this.open(this.place);
  }

  /** The page has asked about unsaved pay before: it does so at every change of application, company or context. */
  private async load({ proposed }: StateChange, context: unknown) {
    this.close();
    const { caid = '', displayId = '', displayName = '' } = workingCompany(proposed) ?? {};
    this.client = { caid, displayId, displayName };
    inject(PayrollAnalytics).reset();
    const launch = appContext<LaunchContext>(context);
    this.origin = launch?.source;
    whenHere(() => writePlace(this.place, 'replace'));
    // Staff have just chosen a client: the address may speak of another one's payroll.
    const isInAddress = !proposed.selectedInternalClient && isOurAddress(proposed);
    await this.open(launch ? placeInLaunch(launch) : isInAddress ? placeInAddress() : undefined);
  }

  /** Back, forward, or an address that somebody has typed. */
  private followAddress() {
    if (!isOurAddress(inject(GlobalStateService).getState())) return;
    const place = placeInAddress();
    this.followed = place;
    if (!isEqual(place, this.place)) void this.go(place, 'replace');
  }

  private async go(place: Place | undefined, history: 'push' | 'replace' = 'push') {
    if (this.isAsking) return;
    if (await this.askToLeave()) {
      this.origin = undefined;
      // While pay was being saved, the user may have gone on to yet another address.
      const wanted = history === 'push' ? place : this.followed;
      writePlace(wanted, history);
      await this.open(wanted);
    }
    // The user may have stayed, while the address has already changed.
    writePlace(this.place, 'replace');
  }

  /** One question for all that is unsaved: pay, an open drawer, whatever else a view has on the page. */
  private async askToLeave(): Promise<boolean> {
    this.isAsking = true;
    const endLeave = this.forms.startLeave();
    try {
      await inject(DrawerManager).navigateCheckAndCloseAll();
      await this.forms.mayLeave();
      await this.checks.navigateCheck();
      return true;
    } catch (reason) {
      if (isQuiet(reason)) return false;
      throw reason;
    } finally {
      endLeave();
      this.isAsking = false;
    }
  }

  private async open(place: Place | undefined) {
    if (place?.payPeriodId !== this.place?.payPeriodId || this.hasFailed) this.view = undefined;
    this.hasFailed = false;
    this.place = place;
    try {
      const view = await this.moves.take(this.prepare(place));
      if (view === OVERTAKEN) return;
      runInAction(() => {
        this.view = view;
        this.place = place && { ...place, view: view?.id };
        this.state.viewManager.currentView = view?.id ?? PAYROLL_CENTER;
        this.state._originOfStartPayrollView = this.origin ?? PAYROLL_CENTER;
      });
    } catch (error) {
      Tracker.errors.log(error);
      runInAction(() => {
        this.view = undefined;
        this.hasFailed = true;
      });
    }
  }

  private async prepare(place: Place | undefined) {
    if (!place || !this.client) {
      this.payrolls.close();
      return undefined;
    }
    const { state } = this;
    if (state.selectedPayPeriod?.primaryId.entityKey !== place.payPeriodId) await this.payrolls.open(this.client, place.payPeriodId);
    if (!state.selectedPayPeriod) return undefined;
    const id = viewFor(state.selectedPayPeriod, place.view);
    return { id, View: await views[id].load() };
  }

  private close() {
    this.moves.end();
    this.payrolls.close();
    this.client = undefined;
    this.place = undefined;
    this.view = undefined;
    this.hasFailed = false;
  }

  private neighbour(distance: 1 | -1): ViewId | undefined {
    return this.view && way[way.indexOf(this.view.id) + distance];
  }
}
