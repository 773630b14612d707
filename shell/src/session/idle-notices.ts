import { EventingService } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import {
  type DialogResult,
  dialogs,
  type SystemDialog,
  type SystemDialogType,
} from '@vandrel/quon/dialogs';
import { currentAppDimension } from '../analytics/dimensions';
import type { Key } from '../texts/en';
import { type IdleEvent, IdleWatchService } from './idle-watch';
import { justLogout, LogoutService } from './logout';

const textOf = translator<Key>();

/**
 * The analytics events for the user's answers. `timedOutUnwarned` is for users who didn't see the
 * warning.
 */
const idleAnalytics = {
  warned: {
    action: 'Timeout Warning Selection: Ok',
    label: '25 Minutes of Inactivity',
    number: 'WEB134',
  },
  timedOut: {
    action: 'Timeout Confirmation Selection: Ok',
    label: "You've Been Logged Out",
    number: 'WEB131',
  },
  timedOutUnwarned: {
    action: 'Timeout Confirmation Selection: Ok',
    label: "You've Been Logged Out",
    number: 'WEB132',
  },
} as const;

/**
 * Warns client users after a long time without activity. When the time is over, the session is
 * ended first. The message comes afterwards, because the user may be away.
 */
export class IdleNotices {
  private readonly watch = inject(IdleWatchService);
  private readonly logout = inject(LogoutService);
  private isWarning = false;
  private hasTimedOut = false;

  constructor(
    private readonly showDialog: (
      dialog: SystemDialog & { type: SystemDialogType },
    ) => Promise<DialogResult> = dialogs.launchSystemDialog,
  ) {}

  connect(eventing = inject(EventingService)): () => void {
    const remove = eventing.subscribe<IdleEvent>(
      'VANDREL_IDLE_USER_EVENT',
      ({ payload: { type } }) => {
        // Doesn't return the promise, because the event would wait for an answer that may never
        // come.
        if (type === 'warning') void this.warn();
        if (type === 'timeout') void this.timeOut();
      },
    );
    this.watch.startWatch();
    return () => {
      remove();
      this.watch.stopWatch();
    };
  }

  private async warn() {
    if (this.isWarning) return;
    this.isWarning = true;
    const text = inject(FormManager).hasUnsavedWork ? 'unsaved' : 'text';
    const answer = await this.show('warning', `qel.landing.session.warning.${text}`);
    this.isWarning = false;
    if (answer === 'primary') this.report('warned');
    if (!this.hasTimedOut) this.watch.startWatch();
  }

  private async timeOut() {
    if (this.hasTimedOut) return;
    this.hasTimedOut = true;
    const reportedAnswer = this.isWarning ? 'timedOut' : 'timedOutUnwarned';
    // Tells the user if changes were lost. Otherwise they might believe that everything was saved.
    const text = inject(FormManager).hasUnsavedWork ? 'unsaved' : 'text';
    await this.logout.proceedWithLogout(false);
    const answer = await this.show('timedOut', `qel.landing.session.timedOut.${text}`);
    if (answer === 'primary') this.report(reportedAnswer);
    justLogout();
  }

  private show(notice: 'warning' | 'timedOut', body: Key) {
    return this.showDialog({
      type: 'timeout',
      title: textOf(`qel.landing.session.${notice}.title`),
      body: textOf(body),
      primaryButtonText: textOf(`qel.landing.session.${notice}.button`),
      testid: `session-${notice}`,
    });
  }

  private report(answer: keyof typeof idleAnalytics) {
    const { number, ...record } = idleAnalytics[answer];
    Tracker.events.fire('Logout', {
      category: 'System Notification',
      ...record,
      ...currentAppDimension(),
      dimension40: number,
      dimension90: number,
    });
  }
}
