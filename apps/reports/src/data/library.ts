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

/** By which a user marks it. Several entries may share it. */
const reportTypeIdOf = ({ reportTypeID, id }: ReportArtifact): string => reportTypeID ?? id;

/** What the user’s company has laid out for itself. */
export const isCustom = ({ customRendition, renditionIds }: ReportArtifact): boolean =>
  Boolean(customRendition) && renditionIds.length === 1 && renditionIds[0] === customRendition;

export const isSet = ({ artifactType }: ReportArtifact): boolean => artifactType === 'SET';
export const isGroup = ({ type }: ReportArtifact): boolean => type === 'REPORT_GROUP';
/** One that a user has made, and can change. */
export const isOwnSet = (report: ReportArtifact): boolean => isSet(report) && report.typeCode === customSet;

/** In milliseconds: whoever changes their mind sooner sends one request. */
const quiet = 500;

interface Held {
  of: readonly string[];
  caids: readonly string[];
  reports: Promise<readonly ReportArtifact[]>;
}

/** All reports of some companies, loaded once, with what the user has marked and opened since. */
export class ReportLibrary {
  static readonly registeredName = 'reportLibrary';
  /** The last that has come, and what is still on its way. */
  private held: Held | undefined = undefined;
  private coming: Held | undefined = undefined;
  private readonly favorites = observable.map<string, boolean>();
  private readonly opened = observable.map<string, number>();
  /** What the service has taken of them: one that it refuses goes back to that. */
  private readonly saved = new Map<string, boolean>();
  /** What still waits to be sent, by its report. */
  private readonly waiting = new Map<string, ReturnType<typeof setTimeout>>();
  /** Those that are sets, which the service marks apart. */
  private readonly sets = new Set<string>();
  private readonly inTurn = oneByOne();

  constructor() {
    // Whoever marks something and leaves at once has marked it all the same.
    addEventListener('pagehide', () => {
      for (const id of [...this.waiting.keys()]) void this.send(id);
    });
  }

  async load(caids: readonly string[]): Promise<readonly ReportArtifact[]> {
    const { guid } = userInfo();
    // Somebody may have made a set since, or renamed one.
    const of = [guid, `${timesChanged(SETS_CHANGED)}`, ...caids];
    const known = [this.coming, this.held].find((one) => isEqual(one?.of, of));
    if (known) return known.reports;
    if ((this.coming ?? this.held)?.of[0] !== guid) this.forgetMarks();
    const coming = { of, caids, reports: loadReports(caids) };
    this.coming = coming;
    const settle = (held: Held | undefined) => {
      if (this.coming === coming) Object.assign(this, { held, coming: undefined });
    };
    // After a refusal, the former ones are still at hand, and another try can succeed.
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

  /** Of a set, those of its reports, too, whose runs somebody has read. */
  async markOpened(report: ReportArtifact, runs: readonly ReportResult[] = []): Promise<void> {
    const forms = new Set(runs.map(({ reportId }) => reportId));
    const all = isSet(report) ? await this.held?.reports : [];
    const read = (all ?? []).filter((one) => !isSet(one) && one.renditionIds.some((id) => forms.has(id)));
    runInAction(() => {
      for (const one of [report, ...read]) this.opened.set(reportTypeIdOf(one), Date.now());
    });
  }
  /** Shown at once, and sent when nobody has pressed again for a moment. */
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
      // Meanwhile somebody may have pressed again, which is sent by itself.
      if (this.waiting.has(id)) return;
      const before = this.saved.get(id);
      runInAction(() => (before === undefined ? this.favorites.delete(id) : this.favorites.set(id, before)));
      if (isQuiet(error)) return;
      void toast('reports.favorite.failed');
    }
  }

  /** Whether the service has it so. */
  private async isKept(id: string, isFavorite: boolean): Promise<boolean> {
    const { caids = [] } = this.held ?? this.coming ?? {};
    const report = (await loadReports(caids)).find((one) => reportTypeIdOf(one) === id);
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
