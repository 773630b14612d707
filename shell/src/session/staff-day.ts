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

const longest = 8 * 60 * 60_000;
/** How long before the end staff are told about unsaved changes, in milliseconds. */
const notice = 5 * 60_000;
const tick = 1000;

async function ageOfSession(): Promise<number> {
  try {
    return (await fetchSession())?.age ?? 0;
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
    private readonly age = ageOfSession,
    private readonly ask: (
      dialog: SystemDialog & { type: SystemDialogType },
    ) => Promise<unknown> = dialogs.launchSystemDialog,
  ) {}

  connect(): () => void {
    let end = 0;
    let isTold = false;
    const begin = () => {
      isTold = false;
      const asked = Date.now();
      end = asked + longest;
      void this.age().then((age) => {
        end = asked + longest - age;
      });
    };
    begin();
    const endHearing = onBroadcast('VANDREL_SESSION_RENEWED', begin);
    // Checks every second, because long timers are delayed while a device sleeps.
    const timer = setInterval(() => {
      if (Date.now() >= end) {
        clearInterval(timer);
        void this.end();
      } else if (Date.now() >= end - notice && !isTold && inject(FormManager).hasUnsavedWork) {
        isTold = true;
        void this.warn();
      }
    }, tick);
    return () => {
      endHearing();
      clearInterval(timer);
    };
  }

  private warn() {
    return this.ask({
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
