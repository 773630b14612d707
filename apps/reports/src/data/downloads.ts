import { mustBeShown, type RemoteOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, translator } from '@vandrel/framework/locale';
import { messageArgsOf, messageTextOf } from '@vandrel/framework/messages';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { uniqBy } from 'es-toolkit';
import { observable } from 'mobx';
import type { Key } from '../texts/en';
import { isCustom, ReportLibrary } from './library';
import type { ReportArtifact, ReportResult } from './records';
import { datedNameOf, downloadRuns, loadRuns } from './reports-service';
import { canDelete, runsWithFilesIn } from './status';
import { timed } from './timings';

const textOf = translator<Key>();

/**
 * How long messages about downloads are visible, in milliseconds. Errors take longer to read than a
 * confirmation.
 */
const readingTime = 8000;

const showMessage = (text: string) => void toast(text, readingTime);

/**
 * Downloads the files of runs. Several downloads can run at the same time, but the same one doesn't
 * start twice. Errors are shown as messages, with the text of the service if it sends one.
 */
export class Downloads {
  private readonly running = observable.set<string>();

  isDownloading(runs: readonly ReportResult[]): boolean {
    return this.running.has(keyOf(runs));
  }
  download(
    report: ReportArtifact,
    runs: readonly ReportResult[],
    { isMerged = false } = {},
  ): Promise<void> {
    const name = runs.length === 1 ? datedNameOf(runs[0]!) : report.name;
    return this.runOnce(keyOf(runs), name, async () => {
      await downloadRuns(runs, { isMerged });
      await inject(ReportLibrary).markOpened(report, runs);
    });
  }

  isDownloadingLatest({ id }: ReportArtifact): boolean {
    return this.running.has(id);
  }
  downloadLatest(report: ReportArtifact, caids: readonly string[]): Promise<void> {
    return this.runOnce(report.id, report.name, async () => {
      const runs = await loadRuns(report, caids);
      const runsWithFiles = runsWithFilesIn(runs);
      // Takes the latest file for each company. Customized runs may contain only one branch, so
      // they are skipped if the report has other files.
      const wholeRuns = runsWithFiles.filter((run) => canDelete(run) === isCustom(report));
      const candidates = wholeRuns.length > 0 ? wholeRuns : runsWithFiles;
      const latest = uniqBy(candidates, ({ clientIds }) => `${clientIds}`);
      if (latest.length === 0) {
        showMessage(textOf('reports.latest.none', report.name));
        return;
      }
      await downloadRuns(latest);
      await inject(ReportLibrary).markOpened(report);
    });
  }

  /**
   * Runs a download unless it is already running. An error message contains the name, because
   * several downloads can run at the same time.
   */
  private async runOnce(key: string, name: string, download: () => Promise<unknown>) {
    if (this.running.has(key)) return;
    this.running.add(key);
    try {
      await timed('DOWNLOAD_REPORT', download);
    } catch (error) {
      if (!mustBeShown(error)) return;
      Tracker.errors.log(error);
      const [message] = (error as RemoteOperationError).messageGroup?.messages ?? [];
      const { text } = inject(LocaleService);
      if (message) showMessage(`${name}: ${text(messageTextOf(message), messageArgsOf(message))}`);
      else showMessage(text('reports.notDownloaded', [name]));
    } finally {
      this.running.delete(key);
    }
  }
}

const keyOf = (runs: readonly ReportResult[]) => runs.map(({ id }) => id).join(' ');
