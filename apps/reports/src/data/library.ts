import { isQuiet } from '@vandrel/framework/errors';
import { timesChanged } from '@vandrel/framework/eventing';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { oneByOne } from '@vandrel/framework/queue';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { userInfo } from '@vandrel/framework/user';
import { isEqual } from 'es-toolkit';
import { observable, runInAction } from 'mobx';
import { customSet, type ReportArtifact, type ReportResult } from './records';
import { loadReports, saveFavorite } from './reports-service';
import { SETS_CHANGED } from './sets-service';

/** Returns the id by which a report is marked as a favorite. Several entries can share it. */
const reportTypeIdOf = ({ reportTypeID, id }: ReportArtifact): string => reportTypeID ?? id;

/** True if the user's company has customized the whole report. */
export const isCustom = ({ customRendition, renditionIds }: ReportArtifact): boolean =>
  Boolean(customRendition) && renditionIds.length === 1 && renditionIds[0] === customRendition;

export const isSet = ({ artifactType }: ReportArtifact): boolean => artifactType === 'SET';
export const isGroup = ({ type }: ReportArtifact): boolean => type === 'REPORT_GROUP';
/** True if a user has created the set, so that users can change it. */
export const isOwnSet = (report: ReportArtifact): boolean =>
  isSet(report) && report.typeCode === customSet;

/**
 * The delay before a favorite is saved, in milliseconds. If the user clicks again within it, only
 * one request is sent.
 */
const favoriteDelay = 500;

interface LoadedReports {
  /** Changes whenever the reports have to be loaded again. */
  key: readonly string[];
  userGuid: string;
  caids: readonly string[];
  reports: Promise<readonly ReportArtifact[]>;
}

/**
 * The reports of the selected companies. They are loaded once. Favorites and opened reports are
 * updated here after that.
 */
export class ReportLibrary {
  static readonly registeredName = 'reportLibrary';
  private loadedReports: LoadedReports | undefined = undefined;
  private reportsBeingLoaded: LoadedReports | undefined = undefined;
  private readonly favorites = observable.map<string, boolean>();
  private readonly openedAt = observable.map<string, number>();
  /**
   * The favorites as the service has stored them. If a request fails, the star returns to this
   * state.
   */
  private readonly savedFavorites = new Map<string, boolean>();
  /** The timers of favorites that aren't sent yet, by the id of their report. */
  private readonly favoriteTimers = new Map<string, ReturnType<typeof setTimeout>>();
  /** The ids that belong to sets. The service stores their favorites separately. */
  private readonly setIds = new Set<string>();
  private readonly oneAfterAnother = oneByOne();

  constructor() {
    // Sends the waiting favorites when the user leaves the page.
    addEventListener('pagehide', () => {
      for (const id of [...this.favoriteTimers.keys()]) void this.saveFavorite(id);
    });
  }

  async load(caids: readonly string[]): Promise<readonly ReportArtifact[]> {
    const { guid: userGuid } = userInfo();
    // Users may have created or renamed a set, so the reports are loaded again.
    const key = [userGuid, `${timesChanged(SETS_CHANGED)}`, ...caids];
    const known = [this.reportsBeingLoaded, this.loadedReports].find((one) =>
      isEqual(one?.key, key),
    );
    if (known) return known.reports;
    const former = this.reportsBeingLoaded ?? this.loadedReports;
    if (former?.userGuid !== userGuid) this.forgetMarks();
    const loading = { key, userGuid, caids, reports: loadReports(caids) };
    this.reportsBeingLoaded = loading;
    const endLoading = (loaded: LoadedReports | undefined) => {
      if (this.reportsBeingLoaded !== loading) return;
      this.loadedReports = loaded;
      this.reportsBeingLoaded = undefined;
    };
    // If loading fails, the former reports stay, and the next call tries again.
    loading.reports.then(
      () => endLoading(loading),
      () => endLoading(this.loadedReports),
    );
    return loading.reports;
  }

  isFavorite(report: ReportArtifact): boolean {
    return this.favorites.get(reportTypeIdOf(report)) ?? report.isFavorite === true;
  }
  lastOpened(report: ReportArtifact): Date | undefined {
    const openedAt = this.openedAt.get(reportTypeIdOf(report)) ?? report.lastOpenedDate;
    return openedAt ? new Date(openedAt) : undefined;
  }

  /**
   * Marks a report as opened now. For a set, the reports of the downloaded runs are marked as well.
   */
  async markOpened(report: ReportArtifact, runs: readonly ReportResult[] = []): Promise<void> {
    const renditionIds = new Set(runs.map(({ reportId }) => reportId));
    const reports = isSet(report) ? await this.loadedReports?.reports : undefined;
    const downloaded = (reports ?? []).filter(
      (one) => !isSet(one) && one.renditionIds.some((id) => renditionIds.has(id)),
    );
    runInAction(() => {
      for (const one of [report, ...downloaded]) this.openedAt.set(reportTypeIdOf(one), Date.now());
    });
  }
  /** Shows the new state at once, and sends it after a short delay without further clicks. */
  markFavorite(report: ReportArtifact, isFavorite: boolean): void {
    const id = reportTypeIdOf(report);
    this.favorites.set(id, isFavorite);
    clearTimeout(this.favoriteTimers.get(id));
    if (isSet(report)) this.setIds.add(id);
    const save = () => void this.oneAfterAnother(() => this.saveFavorite(id));
    this.favoriteTimers.set(id, setTimeout(save, favoriteDelay));
  }

  private async saveFavorite(id: string) {
    clearTimeout(this.favoriteTimers.get(id));
    this.favoriteTimers.delete(id);
    const isFavorite = this.favorites.get(id);
    if (isFavorite === undefined) return;
    try {
      await new IdempotentRequest().send(
        () => saveFavorite({ id, isFavorite, isSet: this.setIds.has(id) }),
        () => this.isSaved(id, isFavorite),
      );
      this.savedFavorites.set(id, isFavorite);
    } catch (error) {
      if (!isQuiet(error)) Tracker.errors.log(error);
      // If the user has clicked again in the meantime, the new state is sent separately.
      if (this.favoriteTimers.has(id)) return;
      const saved = this.savedFavorites.get(id);
      runInAction(() => {
        if (saved === undefined) this.favorites.delete(id);
        else this.favorites.set(id, saved);
      });
      if (isQuiet(error)) return;
      void toast('reports.favorite.failed');
    }
  }

  /** Returns true if the service has stored the favorite. */
  private async isSaved(id: string, isFavorite: boolean): Promise<boolean> {
    const { caids = [] } = this.loadedReports ?? this.reportsBeingLoaded ?? {};
    const reports = await loadReports(caids);
    const report = reports.find((one) => reportTypeIdOf(one) === id);
    return report !== undefined && (report.isFavorite === true) === isFavorite;
  }

  private forgetMarks() {
    for (const timer of this.favoriteTimers.values()) clearTimeout(timer);
    this.favoriteTimers.clear();
    this.savedFavorites.clear();
    runInAction(() => {
      this.favorites.clear();
      this.openedAt.clear();
    });
  }
}
