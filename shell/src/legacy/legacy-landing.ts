import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import {
  type ApplicationInfo,
  GlobalStateService,
  workingCompany,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { htmlregistry, pageVariables } from '@vandrel/framework/page';
import { ProgressService } from '@vandrel/framework/progress';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { postKeepalive, teardownAddress } from '../stage/teardown';
import { LaunchMspAddWorkerDrawerService } from './add-worker-launcher';
import { HelpFrame } from './help-frame';
import { legacyAnalytics } from './legacy-analytics';

const logger = Logger.get('vandrel.app.landing.shared.legacyLanding.LegacyLandingService');

const downloadLife = 300_000;

/**
 * The functions that applications of the older portal call on this page. They run in iframes and
 * use `parent.legacyLanding`. The phone app has neither.
 */
export class LegacyLandingService {
  static readonly registeredName = 'LegacyLandingService';
  private readonly globalState = inject(GlobalStateService);
  private readonly dialogs = inject(IVandrelDialogService);
  private readonly progress = inject(ProgressService);

  readonly analytics = legacyAnalytics;
  readonly landing = {
    /** The windows for reports, by the token of the report. The report's URL is opened there. */
    reportWindows: Object.create(null) as Record<string, Window>,

    launchApplication: (
      id: string,
      _asDialog?: boolean,
      data?: unknown,
      whenIdle?: boolean,
    ): void => {
      logger.info('launchApplication');
      logger.debug(id, whenIdle);
      const context = data === undefined ? undefined : { appContext: data };
      const launch = () => this.globalState.setState({ app: id }, context);
      // Ignores the result, because the page shows errors itself.
      void (whenIdle ? this.progress.whenFree().then(launch, launch) : launch());
    },

    /** Passes the whole entry, because callers add launch data to its `setupData`. */
    showPopupApp: (app: ApplicationInfo): void => {
      void this.globalState.setState({ app });
    },

    /** Opens the drawer in which a hired candidate becomes an employee. */
    launchAddNewPartyVCard: (worker: unknown, callback: unknown): void => {
      const isOn = isSwitchedOn('PEOPLE_MSP_MICRO_PANEL_ADD_WORKER_TOGGLE');
      const tags = isOn ? ['overview drawer', 'html', 'load'] : ['micro panel', 'load'];
      Tracker.marks.set('launchAddNewPartyMicroPanel clicked', {
        category: 'MSP Add Worker',
        tags,
      });
      const client = workingCompany(this.globalState.getState());
      if (isOn && client)
        inject(LaunchMspAddWorkerDrawerService).launchMspAddWorker(worker, callback, [client]);
    },

    /** Sends a record as JSON. The response is ignored. */
    callJSON: (
      _token: unknown,
      address: string,
      input: Record<string, any>,
      record: unknown,
      parameter: string,
    ): void => {
      input[parameter] = JSON.stringify(record);
      const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
      // Doesn't use `keepalive`, because browsers reject such requests if they are too large.
      postKeepalive(address, {
        headers,
        body: new URLSearchParams(input).toString(),
        keepalive: false,
      }).catch(() => undefined);
    },

    downloadReport: (address: string): void => {
      const frame = Object.assign(document.createElement('iframe'), { hidden: true, src: address });
      document.body.append(frame);
      setTimeout(() => frame.remove(), downloadLife);
    },

    /** Keeps the `opener`, because the placeholder tells this page when it is ready for the URL. */
    openReportWindow: (token: string): void => {
      const contentPath = htmlregistry.paths['landingContent'] ?? '/content';
      const reportWindow = window.open(`${contentPath}/downloadPlaceholder.html`);
      if (reportWindow) this.landing.reportWindows[token] = reportWindow;
    },

    /** Closes the previous help topic first. */
    navigateToHelpForMappingId: (
      id: string,
      page = '/qelHelp_static/qel_tools/findHtml.html',
    ): void => {
      this.help?.close();
      this.help = this.dialogs.open({
        view: HelpFrame,
        data: `${page}#${id}`,
        width: 720,
        showClose: true,
        closeByEscape: true,
      });
    },

    legacy: { unloadCheck: () => logger.info('unloadCheck') },

    sendCodeCoverageToServer: (
      address = 'codeCoverage',
      input: Record<string, any> = {},
      coverage: unknown = pageVariables.get('__coverage__'),
      parameter = 'COVERAGE',
    ): void => {
      if (coverage) this.landing.callJSON('NO_TOKEN_NEEDED', address, input, coverage, parameter);
    },
  };

  private help?: { close(): void };

  /** Ends the server session of an application. Resolves with true even if there is none. */
  async tearDown(id: string): Promise<true> {
    const app = this.globalState.getAvailable('app').find((one) => one.id === id);
    const address = app && teardownAddress(app);
    if (address) await postKeepalive(address);
    return true;
  }
}
