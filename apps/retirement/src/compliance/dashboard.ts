import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { poll } from '@vandrel/framework/poll';
import { toast } from '@vandrel/framework/toasts';
import { PEOPLE } from '@vandrel/people/adding';
import { reaction } from 'mobx';
import type { Compliance } from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import {
  areRunning,
  COMPLIANCE_CHANGED,
  type CompliancePageContext,
  loadCompliance,
  willChange,
} from './compliance';
import { ids } from './ids';
import type { Key } from './texts/en';

/**
 * The time between two requests, in milliseconds. Tests take seconds, but contributions take days.
 */
const delays = [3000, 5000, 10_000, 20_000, 60_000];
const longest = 60 * 60_000;
const readingTime = 8000;

/** The status of a company's tests. It is updated while the page is open. */
export class ComplianceDashboard {
  readonly load = new Load(loadCompliance, { follows: [COMPLIANCE_CHANGED, PEOPLE] });

  constructor(
    private readonly company: PlanCompany,
    private readonly caller: CompliancePageContext['caller'],
  ) {}

  connect() {
    const leaving = new AbortController();
    const compliance = () => this.load.value ?? {};
    return [
      this.load.start(this.company),
      () => leaving.abort(),
      reaction(
        () => willChange(compliance()),
        (isChanging) => {
          if (isChanging) void this.reloadUntilSettled(leaving.signal);
        },
      ),
      reaction(
        () => areRunning(compliance()),
        (isRunning, _before, thisReaction) => {
          if (!isRunning) return;
          // The message is shown only once.
          thisReaction.dispose();
          const closeMessage = this.tellRunning();
          leaving.signal.addEventListener('abort', closeMessage);
        },
      ),
    ];
  }
  private reloadUntilSettled(signal: AbortSignal) {
    const reload = async () => {
      await this.load.reload();
      return this.load.value;
    };
    const hasSettled = (compliance: Compliance | undefined) =>
      !compliance || !willChange(compliance);
    return poll(reload, { until: hasSettled, delays, maxDuration: longest, signal }).catch(
      logAndSwallow('The next visit shows it.'),
    );
  }

  /**
   * Tells users that the tests are running, if they have just changed employees or come from the
   * dashboard. Returns a function that closes the message.
   */
  private tellRunning(): () => void {
    if (this.caller === 'employeeData') {
      const text = 'retirement.compliance.dashboard.toastNotification' satisfies Key;
      void toast(text, readingTime);
    }
    if (this.caller !== 'dashboard') return () => undefined;
    const dialog = inject(IVandrelDialogService).ask(
      {
        header: 'retirement.compliance.dashboard.testRunningDialog.header',
        text: 'retirement.compliance.dashboard.testRunningDialog.description',
        actions: [
          {
            actionId: 'button',
            actionName: 'retirement.compliance.dashboard.testRunningDialog.button',
            isDefault: true,
          },
        ],
        autoId: ids.COMPLIANCE_APP.TESTS_RUNNING.DIALOG,
      },
      { variant: 'info', closeByEscape: true },
    );
    return () => dialog.close();
  }
}
