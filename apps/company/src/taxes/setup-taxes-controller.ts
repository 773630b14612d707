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

/** With this, the set-up of a new client opens the application. */
export interface SetupTaxesPageContext {
  appContext?: { caid: string; cltAcctNbr: string };
  /** Of the products that the client has bought together. */
  bundleName?: string;
  stateAndLocalTaxInformationTask?: { id?: string; status?: string };
  /** The client has been asked to sign its service agreement. */
  hasMSABeenSent?: boolean;
  /** Where the client came from. */
  sourceApp?: string;
}

const place = 'company.setupTaxes';

/** A new client looks through its taxes, and tells the ids that the states have given it. */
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
    // A reload brings none.
    this.context = keptScreenState<SetupTaxesPageContext>('setupTaxes', place) ?? {};
    const load = async (_change: unknown, context: SetupTaxesPageContext) => this.take(context);
    const forget = () => {
      this.place = undefined;
    };
    return [...this.list.connect(place), inject(SubappManager).registerSubapp(this, { id: place.id, load }), forget];
  }

  /** There is somewhere to go on. */
  get isTask(): boolean {
    return this.context.sourceApp !== undefined;
  }
  leave(): void {
    this.reports.leave(this.list.shown.length, textOf('company.setupTaxes.back'));
    void this.goBack().catch(() => undefined);
  }

  private get reports() {
    return setupTaxAnalytics(this.context.bundleName);
  }
  private take(context: SetupTaxesPageContext | undefined) {
    // It could name any task of the set-up, which is then called finished.
    if (isLinked(context)) return;
    // Older pages wrap all of it once more.
    const given = context && 'sourceApp' in context ? context : appContext<SetupTaxesPageContext>(context);
    if (!given?.sourceApp) return;
    this.context = given;
    keepScreenState('setupTaxes', this.place!, given);
  }
  private async finish() {
    const { stateAndLocalTaxInformationTask: task = {} } = this.context;
    const { caid } = this.place!.company!;
    const isCompleted = normalStatus(task.status ?? '') === 'COMPLETED';
    if (!isCompleted) await setSetupTaskStatus(caid, task.id, 'COMPLETED');
    this.reports.finish(this.list.shown.length, 'COMPLETED');
    // Somebody may have left meanwhile.
    if (this.place) await this.goBack();
  }
  /** As the client has left it. */
  private goBack(): Promise<unknown> {
    const trail = trailTo(this.place!);
    const { sourceApp } = this.context;
    return trail?.app === sourceApp && trail ? goBack(trail) : inject(GlobalStateService).setState({ app: sourceApp! });
  }
}
