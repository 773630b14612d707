import { normalStatus, setSetupTaskStatus } from '@vandrel/company/setup-tasks';
import { Action } from '@vandrel/framework/action';
import { appContext, GlobalStateService, isLinked } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { goBack, keepScreenState, keptScreenState, trailTo } from '@vandrel/framework/way-back';
import type { Key } from '../texts/en';
import { setupTaxAnalytics } from './tax-analytics';
import { TaxListController } from './tax-list-controller';

const textOf = translator<Key>();

/** The context with which the set-up of a new client opens this application. */
export interface SetupTaxesPageContext {
  appContext?: { caid: string; cltAcctNbr: string };
  /** The name of the product bundle that the client has bought. */
  bundleName?: string;
  stateAndLocalTaxInformationTask?: { id?: string; status?: string };
  /** True if the client was asked to sign its service agreement. */
  hasMSABeenSent?: boolean;
  /** The id of the application from which the client came. */
  sourceApp?: string;
}

const place = 'company.setupTaxes';

/**
 * Controls the page on which a new client checks its taxes, and enters the tax ids that it got from
 * the states.
 */
export class SetupTaxesController {
  context: SetupTaxesPageContext = {};
  readonly list = new TaxListController(
    () => this.reports,
    () => this.reports,
  );
  readonly finishing = new Action(() => this.finish(), place);
  private place: Place | undefined = undefined;

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    this.place = place;
    // A reload passes in no context, so the stored one is used.
    this.context = keptScreenState<SetupTaxesPageContext>('setupTaxes', place) ?? {};
    const load = async (_change: unknown, context: SetupTaxesPageContext) => this.take(context);
    const forget = () => {
      this.place = undefined;
    };
    return [
      ...this.list.connect(place),
      inject(SubappManager).registerSubapp(this, { id: place.id, load }),
      forget,
    ];
  }

  /** True if the page was opened from the set-up. The client can then return to it. */
  get isTask(): boolean {
    return this.context.sourceApp !== undefined;
  }
  leave(): void {
    this.reports.leave(this.list.visibleStates.length, textOf('company.setupTaxes.back'));
    void this.goBack().catch(() => undefined);
  }

  private get reports() {
    return setupTaxAnalytics(this.context.bundleName);
  }
  private take(context: SetupTaxesPageContext | undefined) {
    // A context from a link is ignored. It could name any task of the set-up, which would then be
    // marked as completed.
    if (isLinked(context)) return;
    // Older pages wrap the context in another object.
    const given =
      context && 'sourceApp' in context ? context : appContext<SetupTaxesPageContext>(context);
    if (!given?.sourceApp) return;
    this.context = given;
    keepScreenState('setupTaxes', this.place!, given);
  }
  private async finish() {
    const { stateAndLocalTaxInformationTask: task = {} } = this.context;
    const { caid } = this.place!.company!;
    const isCompleted = normalStatus(task.status ?? '') === 'COMPLETED';
    if (!isCompleted) await setSetupTaskStatus(caid, task.id, 'COMPLETED');
    this.reports.finish(this.list.visibleStates.length, 'COMPLETED');
    // The user may have left the page in the meantime.
    if (this.place) await this.goBack();
  }
  /** Returns to the previous application, in the state in which the client left it. */
  private goBack(): Promise<unknown> {
    const trail = trailTo(this.place!);
    const { sourceApp } = this.context;
    return trail?.app === sourceApp && trail
      ? goBack(trail)
      : inject(GlobalStateService).setState({ app: sourceApp! });
  }
}
