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
const quiet = 500;

interface Held {
  of: readonly string[];
  caids: readonly string[];
  reports: Promise<readonly ReportArtifact[]>;
}

/**
 * The reports of the selected companies. They are loaded once. Favorites and opened reports are
 * updated here after that.
 */
export class ReportLibrary {
  static readonly registeredName = 'reportLibrary';
  /** The last loaded reports, and those that are still loading. */
  private held: Held | undefined = undefined;
  private coming: Held | undefined = undefined;
  private readonly favorites = observable.map<string, boolean>();
  private readonly opened = observable.map<string, number>();
  /**
   * The favorites as the service has stored them. If a request fails, the star returns to this
   * state.
   */
  private readonly saved = new Map<string, boolean>();
  /** The timers of favorites that aren't sent yet, by the id of their report. */
  private readonly waiting = new Map<string, ReturnType<typeof setTimeout>>();
  /** The ids that belong to sets. The service stores their favorites separately. */
  private readonly sets = new Set<string>();
  private readonly inTurn = oneByOne();

  constructor() {
    // Sends the waiting favorites when the user leaves the page.
    addEventListener('pagehide', () => {
      for (const id of [...this.waiting.keys()]) void this.send(id);
    });
  }

  async load(caids: readonly string[]): Promise<readonly ReportArtifact[]> {
    const { guid } = userInfo();
    // Users may have created or renamed a set, so the reports are loaded again.
    const of = [guid, `${timesChanged(SETS_CHANGED)}`, ...caids];
    const known = [this.coming, this.held].find((one) => isEqual(one?.of, of));
    if (known) return known.reports;
    if ((this.coming ?? this.held)?.of[0] !== guid) this.forgetMarks();
    const coming = { of, caids, reports: loadReports(caids) };
    this.coming = coming;
    const settle = (held: Held | undefined) => {
      if (this.coming === coming) Object.assign(this, { held, coming: undefined });
    };
    // If loading fails, the former reports stay, and the next call tries again.
    coming.reports.then(
      () => settle(coming),
      () => settle(this.held),
    );
    return coming.reports;
  }

  isFavorite(report: ReportArtifact): boolean {
    return this.favorites.get(reportTypeIdOf(report)) ?? report.isFavorite === true;
  }
  lastOpened(report: ReportArtifact): Date | undefined {
    const at = this.opened.get(reportTypeIdOf(report)) ?? report.lastOpenedDate;
    return at ? new Date(at) : undefined;
  }

  /**
   * Marks a report as opened now. For a set, the reports of the downloaded runs are marked as well.
   */
  async markOpened(report: ReportArtifact, runs: readonly ReportResult[] = []): Promise<void> {
    const forms = new Set(runs.map(({ reportId }) => reportId));
    const all = isSet(report) ? await this.held?.reports : [];
    const read = (all ?? []).filter(
      (one) => !isSet(one) && one.renditionIds.some((id) => forms.has(id)),
    );
    runInAction(() => {
      for (const one of [report, ...read]) this.opened.set(reportTypeIdOf(one), Date.now());
    });
  }
  /** Shows the new state at once, and sends it after a short delay without further clicks. */
  markFavorite(report: ReportArtifact, isFavorite: boolean): void {
    const id = reportTypeIdOf(report);
    this.favorites.set(id, isFavorite);
    clearTimeout(this.waiting.get(id));
    if (isSet(report)) this.sets.add(id);
    this.waiting.set(
      id,
      setTimeout(() => void this.inTurn(() => this.send(id)), quiet),
    );
  }

  private async send(id: string) {
    clearTimeout(this.waiting.get(id));
    this.waiting.delete(id);
    const isFavorite = this.favorites.get(id);
    if (isFavorite === undefined) return;
    try {
      await new IdempotentRequest().send(
        () => saveFavorite(id, isFavorite, this.sets.has(id)),
        () => this.isKept(id, isFavorite),
      );
      this.saved.set(id, isFavorite);
    } catch (error) {
      if (!isQuiet(error)) Tracker.errors.log(error);
      // If the user has clicked again in the meantime, the new state is sent separately.
      if (this.waiting.has(id)) return;
      const before = this.saved.get(id);
      runInAction(() =>
        before === undefined ? this.favorites.delete(id) : this.favorites.set(id, before),
      );
      if (isQuiet(error)) return;
      void toast('reports.favorite.failed');
    }
  }

  /** Returns true if the service has stored the favorite. */
  private async isKept(id: string, isFavorite: boolean): Promise<boolean> {
    const { caids = [] } = this.held ?? this.coming ?? {};
    const reports = await loadReports(caids);
    const report = reports.find((one) => reportTypeIdOf(one) === id);
    return report !== undefined && (report.isFavorite === true) === isFavorite;
  }

  private forgetMarks() {
    for (const timer of this.waiting.values()) clearTimeout(timer);
    this.waiting.clear();
    this.saved.clear();
    runInAction(() => {
      this.favorites.clear();
      this.opened.clear();
    });
  }
}
