import { onBroadcast } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { dialogs, type SystemDialog, type SystemDialogType } from '@vandrel/quon/dialogs';
import type { Key } from '../texts/en';
import { fetchSession } from './fetch-session';
import { justLogout, LogoutService } from './logout';

const textOf = translator<Key>();

/** After this time, staff have to sign in again, in milliseconds. */
const sessionLimit = 8 * 60 * 60_000;
/** How long before the end staff are told about unsaved changes, in milliseconds. */
const warningTime = 5 * 60_000;
const tick = 1000;

async function ageOfSession(): Promise<number> {
  try {
    const session = await fetchSession();
    return session?.age ?? 0;
  } catch (error) {
    Tracker.errors.log(error);
    return 0;
  }
}

/**
 * Signs staff out eight hours after their sign-in, even while they are working. They are only
 * warned if they have unsaved changes.
 */
export class StaffDay {
  private readonly logout = inject(LogoutService);

  constructor(
    private readonly fetchAge = ageOfSession,
    private readonly showDialog: (
      dialog: SystemDialog & { type: SystemDialogType },
    ) => Promise<unknown> = dialogs.launchSystemDialog,
  ) {}

  connect(): () => void {
    let endsAt = 0;
    let isWarned = false;
    const startCountdown = () => {
      isWarned = false;
      const now = Date.now();
      endsAt = now + sessionLimit;
      void this.fetchAge().then((age) => {
        endsAt = now + sessionLimit - age;
      });
    };
    startCountdown();
    const stopListening = onBroadcast('VANDREL_SESSION_RENEWED', startCountdown);
    // Checks every second, because long timers are delayed while a device sleeps.
    const timer = setInterval(() => {
      const timeLeft = endsAt - Date.now();
      if (timeLeft <= 0) {
        clearInterval(timer);
        void this.end();
      } else if (timeLeft <= warningTime && !isWarned && inject(FormManager).hasUnsavedWork) {
        isWarned = true;
        void this.warn();
      }
    }, tick);
    return () => {
      stopListening();
      clearInterval(timer);
    };
  }

  private warn() {
    return this.showDialog({
      type: 'timeout',
      title: textOf('qel.landing.session.dayEnds.title'),
      body: textOf('qel.landing.session.dayEnds.text'),
      primaryButtonText: textOf('qel.core.label.ok'),
      testid: 'session-dayEnds',
    });
  }
  private async end() {
    await this.logout.proceedWithLogout(false);
    justLogout();
  }
}
