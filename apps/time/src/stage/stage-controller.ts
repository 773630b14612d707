import { Load } from '@vandrel/framework/load';
import { measured } from '@vandrel/framework/measured';
import type { Place } from '@vandrel/framework/place';
import type { TimeAccount } from '@vandrel/time/account';
import { makeAutoObservable } from 'mobx';
import { WhoIsIn } from '../status-board/who-is-in';
import { stageAnalytics } from './stage-analytics';
import { loadStageModel } from './stage-model';
import type { Key } from './texts/en';

interface Tab {
  id: 'overview' | 'board';
  text: Key;
  /** For the analytics. */
  name: string;
}

/** The time of one person, in tabs. */
export class StageController {
  /** In their order. The calendar comes between them. */
  readonly tabs: readonly Tab[] = [
    { id: 'overview', text: 'app.time.tab.overview', name: 'Overview Tab' },
    { id: 'board', text: 'app.time.tab.board', name: 'Status Board Tab' },
  ];
  tab: Tab['id'] = 'overview';
  readonly model = new Load(loadStageModel);
  readonly whoIsIn: WhoIsIn;

  constructor(
    private readonly account: TimeAccount,
    private readonly isDefault: boolean,
  ) {
    this.whoIsIn = new WhoIsIn(account);
    makeAutoObservable<this, 'account' | 'isDefault'>(
      this,
      { tabs: false, model: false, whoIsIn: false, account: false, isDefault: false },
      { autoBind: true },
    );
  }

  connect({ company }: Place) {
    void this.load(company);
    // Locks, rights and the present pay period change while it is away.
    return [...this.whoIsIn.connect(), this.model.end, () => this.account.forget('user', 'preference', 'features', 'policy')];
  }

  turnTo(tab: Tab['id']) {
    this.tab = tab;
  }

  private async load(company: Place['company']) {
    const record = { category: 'TimeApp', tags: ['employee', 'stage load'] };
    await measured('Load [TimeApp Stage]', record, () => this.model.run(this.account, company));
    if (this.model.state !== 'loaded') return;
    const names = this.tabs.map(({ name }) => name);
    stageAnalytics.trackStageLoad(this.isDefault, this.tabs.find(({ id }) => id === this.tab)!.name, names);
  }
}
