import type { Day } from '@vandrel/core/day';
import { DeviceProfile } from '@vandrel/framework/device';
import { FormManager } from '@vandrel/framework/forms';
import { appContext, isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { keepScreenState, keptScreenState, openAppWithTrail } from '@vandrel/framework/way-back';
import { scheduleGuardId, type TabId } from '@vandrel/time/admin-stage';
import type { PeriodSelection, ShownPeriod } from '@vandrel/time/period-navigator';
import { runInAction } from 'mobx';
import { prepareOverview } from '../hub/periods';
import type { StatusId } from '../status-board/codes';
import type { ClassicActionContext } from './classic-action-stage';
import { stageAnalytics } from './stage-analytics';
import { forgetStageFacts, hasStageFacts, loadStageFacts, timeAccountIfUsed } from './stage-facts';
import { type ClassicAction, type StageModel, type StageTab, stageModel, type TabVersion } from './tabs';

/** With what other applications open this one. */
export interface TimeAdminContext {
  activeTab?: TabId | '';
  /** The new screens are asked for: there are no others here. */
  useNewExperience?: boolean;
  /** On the status board: those people alone who are there. */
  status?: StatusId;
  /** From one person's time card in the new screens. */
  isFromAdminTimeCardDetail?: boolean;
  /** The days to which somebody has turned there, and how they measure periods. */
  fromDate?: Day;
  toDate?: Day;
  navMode?: PeriodSelection;
  /** Something was done for many people, and which of the changes it was. They have been told. */
  isBatchActionProcessed?: boolean;
  batchActionType?: string;
}

/** The tabs of time administration for one company: which there are, and which is open. */
export class StageController {
  readonly facts = new Load(loadStageFacts);
  /** With which people the status board opens, all where it is empty; else as it was left. */
  status: readonly StatusId[] | undefined = undefined;
  /** With which days the time cards open; else with the present ones, or as they were left. */
  days: ShownPeriod | undefined = undefined;
  private wanted: TabId | undefined = undefined;
  private isFromTimeCard = false;
  private place: Place | undefined = undefined;
  /** By tab, where somebody has chosen the other face. */
  private chosen: { readonly [Tab in TabId]?: TabVersion } = {};
  /** The whole classic application, for whoever still has it. */
  readonly classicId = DeviceProfile.isPhone ? 'TAA_ADMIN_LEGACY_TLR_MOBILE' : 'TAA_ADMIN_CLASSIC_EXPERIENCE';

  constructor(
    /** Those that have a screen of ours. */
    private readonly offered: ReadonlySet<TabId>,
  ) {
    observed(this);
  }

  connect(place: Place) {
    const { id, company } = place;
    this.place = place;
    this.wanted = keptScreenState('tab', place);
    this.chosen = keptScreenState('faces', place) ?? {};
    void this.learn(company);
    const load = async (_: unknown, context: unknown) => this.take(appContext<TimeAdminContext>(context) ?? {});
    return [inject(SubappManager).registerSubapp(this, { id, load }), this.facts.end];
  }

  get model(): StageModel {
    const { value } = this.facts;
    return value ? stageModel(value, this.offered, this.isFromTimeCard) : { tabs: [], actions: [] };
  }
  get tab(): StageTab | undefined {
    const { tabs } = this.model;
    return tabs.find(({ id }) => id === this.wanted) ?? tabs[0];
  }
  get version(): TabVersion | undefined {
    if (!this.tab) return undefined;
    const { id, versions } = this.tab;
    const chosen = this.chosen[id];
    return chosen && versions.includes(chosen) ? chosen : versions[0];
  }
  get hasClassic(): boolean {
    return isAppAvailable(this.classicId);
  }

  /** Whoever leaves the schedule may have people to tell of it, and stay. */
  async openTab(tab: TabId, status?: readonly StatusId[]): Promise<void> {
    const forms = inject(FormManager);
    if (tab !== this.tab?.id && forms.mustAsk(scheduleGuardId)) {
      const isLeaving = await forms.dirtyPrompt(scheduleGuardId).then(
        () => true,
        () => false,
      );
      if (!isLeaving) return;
    }
    runInAction(() => {
      this.wanted = tab;
      this.status = status;
      this.days = undefined;
    });
    keepScreenState('tab', this.place!, tab);
  }
  /** From our screen to the classic one, or back. */
  switchVersion() {
    if (!this.tab) return;
    this.chosen = { ...this.chosen, [this.tab.id]: this.version === 'new' ? 'classic' : 'new' };
    keepScreenState('faces', this.place!, this.chosen);
  }

  switchToClassic() {
    stageAnalytics.switchToClassic(this.tab?.id);
    openApp(this.classicId);
  }

  openClassicPage(page: ClassicAction) {
    const context: ClassicActionContext = { context: { SelectedTab: this.tab?.id ?? '', StageRedirectValue: page } };
    openAppWithTrail('app.time.shared.title.timeAndAttendance', { app: 'TAA_ADMIN_BLENDED_EXPERIENCE' }, context);
  }

  /** What the last visit has found stands at once. It may have changed since, and is asked for again. */
  private async learn(company: Place['company']) {
    const areOld = hasStageFacts(company);
    const account = timeAccountIfUsed(company);
    if (account && (this.wanted ?? 'OVERVIEW') === 'OVERVIEW') prepareOverview(account);
    await this.facts.run(company);
    if (!areOld || this.place?.company !== company) return;
    forgetStageFacts(company);
    await this.facts.again();
  }

  private take({ activeTab, status, isFromAdminTimeCardDetail = false, ...of }: TimeAdminContext) {
    this.isFromTimeCard = isFromAdminTimeCardDetail;
    if (activeTab) void this.openTab(activeTab, status && [status]);
    const { fromDate: from, toDate: to, navMode: selection = 'CustomDates' } = of;
    if (from && to) this.days = { from, to, selection };
  }
}
