import { Load } from '@vandrel/framework/load';
import { measured } from '@vandrel/framework/measured';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import type { TimeAccount } from '@vandrel/time/account';
import { when } from 'mobx';
import { Upcoming } from '../agenda/upcoming';
import { WhoIsIn } from '../status-board/who-is-in';
import { stageAnalytics } from './stage-analytics';
import { loadStageModel } from './stage-model';
import type { Key } from './texts/en';

interface Tab {
  id: 'overview' | 'calendar' | 'board';
  text: Key;
  /** The name for analytics. */
  name: string;
}

const allTabs: readonly Tab[] = [
  { id: 'overview', text: 'app.time.tab.overview', name: 'Overview Tab' },
  { id: 'calendar', text: 'app.time.tab.calendar', name: 'Calendar Tab' },
  { id: 'board', text: 'app.time.tab.board', name: 'Status Board Tab' },
];

/** Controls the tabs with an employee's time. */
export class StageController {
  tab: Tab['id'] = 'overview';
  /**
   * False until the clock can be used. The other parts are loaded afterwards, so that they don't
   * delay it.
   */
  showsRest = false;
  readonly model = new Load(loadStageModel);
  /**
   * The code of the calendar is loaded only when the tab is opened, so that it doesn't delay the
   * clock.
   */
  readonly calendar = new Load(() => import('../calendar/calendar'));
  readonly whoIsIn: WhoIsIn;
  readonly upcoming: Upcoming;

  constructor(
    private readonly account: TimeAccount,
    private readonly isDefault: boolean,
  ) {
    this.whoIsIn = new WhoIsIn(account);
    this.upcoming = new Upcoming(account);
    observed(this);
  }

  connect({ company }: Place) {
    const ends = [this.model.end, this.calendar.end];
    const showRest = () => {
      void this.load(company);
      ends.push(...this.whoIsIn.connect());
    };
    const showAgenda = () => void ends.push(...this.upcoming.connect());
    return [
      when(() => this.showsRest, showRest),
      when(() => this.model.value?.canViewAgenda === true, showAgenda),
      () => {
        for (const end of ends) end();
      },
      // Locks, rights and the current pay period can change while the screen is closed.
      () => this.account.forget('user', 'preference', 'features', 'policy'),
    ];
  }

  /**
   * The calendar tab is shown until it is known that the user has none. If it appeared later, the
   * other tabs would move while the user taps them.
   */
  get tabs(): readonly Tab[] {
    const hasCalendar = this.model.value?.canViewCalendar ?? true;
    const { hasBoard } = this.whoIsIn;
    const isAvailable = { overview: true, calendar: hasCalendar, board: hasBoard };
    return allTabs.filter(({ id }) => isAvailable[id]);
  }

  showRest() {
    this.showsRest = true;
  }

  turnTo(tab: Tab['id']) {
    this.tab = tab;
    if (tab === 'calendar' && !this.calendar.value) void this.calendar.clearAndLoad();
    this.showRest();
  }

  private async load(company: Place['company']) {
    const record = { category: 'TimeApp', tags: ['employee', 'stage load'] };
    await measured('Load [TimeApp Stage]', record, () =>
      this.model.clearAndLoad(this.account, company),
    );
    if (this.model.state !== 'loaded') return;
    if (!this.tabs.some(({ id }) => id === this.tab)) this.turnTo('overview');
    const openTab = this.tabs.find(({ id }) => id === this.tab)!;
    const tabNames = this.tabs.map(({ name }) => name);
    stageAnalytics.load(this.isDefault, openTab.name, tabNames);
  }
}
