import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { type ApplicationInfo, GlobalStateService, workingCompany } from '@vandrel/framework/global-state';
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
 * What applications of the older portal call in this page: they reach it from their frames, as `parent.legacyLanding`.
 * Phones have neither them nor this.
 */
export class LegacyLandingService {
  static readonly registeredName = 'LegacyLandingService';
  private readonly globalState = inject(GlobalStateService);
  private readonly dialogs = inject(IVandrelDialogService);
  private readonly progress = inject(ProgressService);

  readonly analytics = legacyAnalytics;
  readonly landing = {
    /** The windows opened for reports, by the report's token: whoever makes the report sends its address there. */
    reportWindows: Object.create(null) as Record<string, Window>,

    launchApplication: (id: string, _asDialog?: boolean, data?: unknown, whenIdle?: boolean): void => {
      logger.info('launchApplication');
      logger.debug(id, whenIdle);
      const launch = () => this.globalState.setState({ app: id }, data === undefined ? undefined : { appContext: data });
      // A failure is the page's to show.
      void (whenIdle ? this.progress.whenFree().then(launch, launch) : launch());
    },

    /** The whole entry, since callers put launch data into its `setupData`. */
    showPopupApp: (app: ApplicationInfo): void => {
      void this.globalState.setState({ app });
    },

    /** Opens the drawer in which the candidate who was hired becomes a worker. */
    launchAddNewPartyVCard: (worker: unknown, callback: unknown): void => {
      const isOn = isSwitchedOn('PEOPLE_MSP_MICRO_PANEL_ADD_WORKER_TOGGLE');
      const tags = isOn ? ['overview drawer', 'html', 'load'] : ['micro panel', 'load'];
      Tracker.marks.set('launchAddNewPartyMicroPanel clicked', { category: 'MSP Add Worker', tags });
      const client = workingCompany(this.globalState.getState());
      if (isOn && client) inject(LaunchMspAddWorkerDrawerService).launchMspAddWorker(worker, callback, [client]);
    },

    /** Nobody reads the answer. */
    callJSON: (_token: unknown, address: string, input: Record<string, any>, record: unknown, parameter: string): void => {
      input[parameter] = JSON.stringify(record);
      const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
      // Browsers refuse what is too large to go on after the page.
      postKeepalive(address, { headers, body: new URLSearchParams(input).toString(), keepalive: false }).catch(() => undefined);
    },

    downloadReport: (address: string): void => {
      const frame = Object.assign(document.createElement('iframe'), { hidden: true, src: address });
      document.body.append(frame);
      setTimeout(() => frame.remove(), downloadLife);
    },

    /** The placeholder keeps its opener: it tells it when it is ready for the address. */
    openReportWindow: (token: string): void => {
      const opened = window.open(`${htmlregistry.paths['landingContent'] ?? '/content'}/downloadPlaceholder.html`);
      if (opened) this.landing.reportWindows[token] = opened;
    },

    /** One topic at a time. */
    navigateToHelpForMappingId: (id: string, page = '/qelHelp_static/qel_tools/findHtml.html'): void => {
      this.help?.close();
      this.help = this.dialogs.open({ view: HelpFrame, data: `${page}#${id}`, width: 720, showClose: true, closeByEscape: true });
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

  /** Ends an application's own server session; also true for one that has none. */
  async tearDown(id: string): Promise<true> {
    const app = this.globalState.getAvailable('app').find((one) => one.id === id);
    const address = app && teardownAddress(app);
    if (address) await postKeepalive(address);
    return true;
  }
}
