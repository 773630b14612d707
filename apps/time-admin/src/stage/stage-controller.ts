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
import {
  type ClassicAction,
  type StageModel,
  type StageTab,
  stageModel,
  type TabVersion,
} from './tabs';

/** The context with which other applications open this one. */
export interface TimeAdminContext {
  activeTab?: TabId | '';
  /** Asks for the new screens. It has no effect, as this application always shows them. */
  useNewExperience?: boolean;
  /** The status board then shows only employees with this status. */
  status?: StatusId;
  /** True if the user comes from an employee's time card in the new screens. */
  isFromAdminTimeCardDetail?: boolean;
  /** The days that the time card showed, and the type of period. */
  fromDate?: Day;
  toDate?: Day;
  navMode?: PeriodSelection;
  /**
   * True after a change for many employees. `batchActionType` is the kind of change. The user has
   * already seen a confirmation.
   */
  isBatchActionProcessed?: boolean;
  batchActionType?: string;
}

/** The tabs of time administration for one company, and which one is open. */
export class StageController {
  readonly facts = new Load(loadStageFacts);
  /**
   * The status board shows only employees with these statuses, or all if it is empty. If this is
   * missing, the board keeps its last filters.
   */
  status: readonly StatusId[] | undefined = undefined;
  /**
   * The days that the time cards show when they open. If this is missing, they show the last or the
   * current period.
   */
  days: ShownPeriod | undefined = undefined;
  private chosenTab: TabId | undefined = undefined;
  private isFromTimeCard = false;
  private place: Place | undefined = undefined;
  /** The version that the user has chosen, for each tab where they did. */
  private chosenVersions: { readonly [Tab in TabId]?: TabVersion } = {};
  /** The id of the complete classic application. Only some companies still have it. */
  readonly classicId = DeviceProfile.isPhone
    ? 'TAA_ADMIN_LEGACY_TLR_MOBILE'
    : 'TAA_ADMIN_CLASSIC_EXPERIENCE';

  constructor(
    /** The tabs for which there is a new screen. */
    private readonly tabsWithNewScreen: ReadonlySet<TabId>,
  ) {
    observed(this);
  }

  connect(place: Place) {
    const { id, company } = place;
    this.place = place;
    this.chosenTab = keptScreenState('tab', place);
    this.chosenVersions = keptScreenState('faces', place) ?? {};
    void this.loadFacts(company);
    const load = async (_: unknown, context: unknown) =>
      this.takeContext(appContext<TimeAdminContext>(context) ?? {});
    return [inject(SubappManager).registerSubapp(this, { id, load }), this.facts.end];
  }

  get model(): StageModel {
    const { value } = this.facts;
    return value
      ? stageModel(value, this.tabsWithNewScreen, this.isFromTimeCard)
      : { tabs: [], actions: [] };
  }
  get tab(): StageTab | undefined {
    const { tabs } = this.model;
    return tabs.find(({ id }) => id === this.chosenTab) ?? tabs[0];
  }
  get version(): TabVersion | undefined {
    if (!this.tab) return undefined;
    const { id, versions } = this.tab;
    const chosenVersion = this.chosenVersions[id];
    return chosenVersion && versions.includes(chosenVersion) ? chosenVersion : versions[0];
  }
  get hasClassic(): boolean {
    return isAppAvailable(this.classicId);
  }

  /**
   * Opens a tab. Before the user leaves the schedule, they may be asked to notify employees, and
   * can decide to stay.
   */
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
      this.chosenTab = tab;
      this.status = status;
      this.days = undefined;
    });
    keepScreenState('tab', this.place!, tab);
  }
  switchVersion() {
    if (!this.tab) return;
    const otherVersion = this.version === 'new' ? 'classic' : 'new';
    this.chosenVersions = { ...this.chosenVersions, [this.tab.id]: otherVersion };
    keepScreenState('faces', this.place!, this.chosenVersions);
  }

  switchToClassic() {
    stageAnalytics.switchToClassic(this.tab?.id);
    openApp(this.classicId);
  }

  openClassicPage(page: ClassicAction) {
    const context: ClassicActionContext = {
      context: { SelectedTab: this.tab?.id ?? '', StageRedirectValue: page },
    };
    openAppWithTrail(
      'app.time.shared.title.timeAndAttendance',
      { app: 'TAA_ADMIN_BLENDED_EXPERIENCE' },
      context,
    );
  }

  /**
   * Shows the cached rights of the last visit at once, and then loads them again, as they may have
   * changed.
   */
  private async loadFacts(company: Place['company']) {
    const areCached = hasStageFacts(company);
    const account = timeAccountIfUsed(company);
    const opensOverview = !this.chosenTab || this.chosenTab === 'OVERVIEW';
    if (account && opensOverview) prepareOverview(account);
    await this.facts.clearAndLoad(company);
    if (!areCached || this.place?.company !== company) return;
    forgetStageFacts(company);
    await this.facts.reload();
  }

  private takeContext(context: TimeAdminContext) {
    const { activeTab, status, isFromAdminTimeCardDetail = false } = context;
    this.isFromTimeCard = isFromAdminTimeCardDetail;
    if (activeTab) void this.openTab(activeTab, status && [status]);
    const { fromDate, toDate, navMode = 'CustomDates' } = context;
    if (fromDate && toDate) this.days = { from: fromDate, to: toDate, selection: navMode };
  }
}
