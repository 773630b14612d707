import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { savePreference } from '../save-preference';
import { boardAnalytics } from './board-analytics';
import type { BoardSettings } from './board-settings';
import { statusIds } from './codes';

/** Whether the totals are also shown as percentages. The choice is saved for the user. */
export class Percentages {
  areShown: boolean;
  readonly canChoose: boolean;
  /** The choice that the service has stored. */
  private savedChoice: boolean;
  private saving = Promise.resolve();

  constructor(private readonly settings: BoardSettings) {
    this.canChoose = settings.hasAllFilters;
    this.savedChoice =
      settings.hasAllFilters && (settings.preference.QuonTimeAdminShowPercentages ?? false);
    this.areShown = this.savedChoice;
    observed(this);
  }

  /**
   * Shows the choice at once, and saves it. If the user changes it again quickly, the last choice
   * is saved.
   */
  choose(areShown: boolean): Promise<void> {
    this.areShown = areShown;
    boardAnalytics.showPercentages(areShown, statusIds);
    this.saving = this.saving.then(this.save);
    return this.saving;
  }

  private async save(): Promise<void> {
    const { areShown, settings } = this;
    if (areShown === this.savedChoice) return;
    try {
      await savePreference(settings.account, { QuonTimeAdminShowPercentages: areShown });
      this.savedChoice = areShown;
    } catch (error) {
      Tracker.errors.log(error);
      this.areShown = this.savedChoice;
      void toast('vandrel.app.time.admin.statusBoard.percentagesFailed');
    }
  }
}
