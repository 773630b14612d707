import { trackOutcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { isValidDayRange } from '@vandrel/framework/kit/day-range';
import { Load } from '@vandrel/framework/load';
import { DirtyPromptMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { triggerOf } from '@vandrel/time/analytics';
import { sendNotice } from '@vandrel/time/notices';
import { isEqual } from 'es-toolkit';
import { reaction } from 'mobx';
import { savePreference } from '../save-preference';
import { type FigureVisibility, preferenceFor, visibleFiguresOf } from './figures';
import { hubAnalytics } from './hub-analytics';
import {
  longFigureNamesText,
  shortFigureNamesText,
  summaryPeriodAnalyticsNames,
} from './summary-analytics';
import {
  type HubFigure,
  loadBreakdown,
  noDays,
  type ShownSummary,
  type SummaryPeriod,
  summaryDaysOf,
} from './time-summary';

export interface TimeSummaryDrawerContext extends Omit<ShownSummary, 'rows'> {
  /** The figures that this company may see. */
  offeredFigures: readonly HubFigure[];
  /** Called with the chosen period, which the tile stores. */
  onSave(duration: SummaryPeriod): void;
}
/** What the user has chosen. The period may not be applied yet. */
type Summary = SummaryPeriod & { choice: FigureVisibility };

/** There is no limit to the number of days in a summary. */
export const unlimitedDays = Number.POSITIVE_INFINITY;

const textPrefix = 'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer';
const customizeDrawer =
  'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeDetailedBreakdownDrawer';

class UnseenSummary extends DirtyPromptMessage {
  override text = `${textPrefix}.customDirtyPrompt.text`;
  override header = `${textPrefix}.customDirtyPrompt.title`;
}

export class TimeSummaryEditor {
  /** The period whose days are shown. */
  appliedPeriod: SummaryPeriod | undefined = undefined;
  readonly days = new Load((duration: SummaryPeriod) => this.load(duration));
  readonly edit = new EditDrawer<Summary, TimeSummaryDrawerContext>({
    open: (context) => this.open(context),
    save: (summary) => this.save(summary),
    toast: `${textPrefix}.save.toast`,
    askToLeave: async (cause) => this.reportClose(cause),
    message: new UnseenSummary(),
    onLeaveQuestion: ({ cause }) => hubAnalytics.askedAboutSummary(triggerOf(cause)),
    onLeaveAnswer: hubAnalytics.answeredAboutSummary,
  });

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    const forms = inject(FormManager);
    const { formId } = this.edit;
    const hasNothingToSave = () => !this.hasOtherPeriod && !this.canSave && forms.isDirty(formId);
    return [
      // A period that isn't complete doesn't count as an unsaved change.
      reaction(hasNothingToSave, (isPristine) => {
        if (isPristine) forms.setPristine(formId);
      }),
      reaction(
        () => this.days.value,
        (loaded) => {
          if (loaded) this.appliedPeriod = loaded.duration;
        },
      ),
      this.days.end,
    ];
  }

  get context(): TimeSummaryDrawerContext | undefined {
    return this.edit.context;
  }
  get canApply(): boolean {
    return this.hasOtherPeriod && this.days.state !== 'loading';
  }
  /** True if the user has chosen another period than the one that is shown. */
  private get hasOtherPeriod(): boolean {
    const { value } = this.edit;
    if (!value || !this.appliedPeriod) return false;
    const isComplete = value.kind !== 'custom' || isValidDayRange(value.days, unlimitedDays);
    return isComplete && !isEqual(durationOf(value), this.appliedPeriod);
  }
  /**
   * True if there are changes to save. A chosen period that isn't applied yet isn't saved: only
   * what the user can see.
   */
  get canSave(): boolean {
    const { context, appliedPeriod } = this;
    const { value } = this.edit;
    if (!value || !context || !appliedPeriod) return false;
    if (appliedPeriod.kind !== context.duration.kind) return true;
    if (!isEqual(value.choice, context.choice)) return true;
    return !this.hasOtherPeriod && !isEqual(appliedPeriod, context.duration);
  }

  apply() {
    const { value } = this.edit;
    if (!value) return;
    hubAnalytics.changeDuration(summaryPeriodAnalyticsNames[value.kind]);
    void this.days.clearAndLoad(durationOf(value));
  }

  customize() {
    const { context, edit } = this;
    if (!context || !edit.value) return;
    const { choice, kind } = edit.value;
    hubAnalytics.editTypes({
      timeframe: summaryPeriodAnalyticsNames[kind],
      countOfTypesDisplayed: visibleFiguresOf(context.offeredFigures, choice).length,
      countOfTypesAvailable: context.offeredFigures.length,
      dataTypesSelected: longFigureNamesText(choice),
    });
    edit.openDrawer(customizeDrawer, { choice, offeredFigures: context.offeredFigures });
  }

  private open({ duration, choice }: TimeSummaryDrawerContext): Summary {
    this.appliedPeriod = duration;
    void this.days.clearAndLoad(duration);
    return { ...duration, choice };
  }

  private async load(duration: SummaryPeriod) {
    const { account, firstDay } = this.context!;
    return { duration, rows: await loadBreakdown(account, summaryDaysOf(duration, firstDay)) };
  }

  private async save({ choice }: Summary) {
    const { account, onSave, offeredFigures } = this.context!;
    const report = (isDone: boolean) =>
      hubAnalytics.saveSummary({
        isDone,
        timeframe: summaryPeriodAnalyticsNames[this.appliedPeriod!.kind],
        hourTypesSelected: shortFigureNamesText(choice),
      });
    const seesEarnings = offeredFigures.some(({ name }) => name === 'estimatedEarnings');
    const visibility = {
      ...choice,
      estimatedEarnings: seesEarnings && choice.estimatedEarnings,
    };
    const preference = preferenceFor(visibility, 'DetailedBreakdown');
    await trackOutcome(savePreference(account, preference), report);
    onSave(this.appliedPeriod!);
    sendNotice('REFRESH_ADMIN_HUB', undefined);
  }

  private reportClose(cause: LeaveCause | undefined) {
    const { context } = this;
    const isReported = cause === 'cancel' || cause === 'overlay';
    if (!context || !isReported) return;
    hubAnalytics.cancelSummary({
      drawerCloseTrigger: cause === 'cancel' ? 'Button' : 'Unknown',
      timeframe: summaryPeriodAnalyticsNames[context.duration.kind],
      text: triggerOf(cause),
      hourTypesSelected: shortFigureNamesText(context.choice),
    });
  }
}

const durationOf = ({ kind, days }: Summary): SummaryPeriod => ({
  kind,
  days: kind === 'custom' ? days : noDays,
});
