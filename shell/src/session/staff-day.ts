import { onBroadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { askSession } from './ask-session';
import { justLogout, LogoutService } from './logout';

const longest = 8 * 60 * 60_000;
const tick = 1000;

async function ageOfSession(): Promise<number> {
  try {
    return (await askSession())?.age ?? 0;
  } catch (error) {
    Tracker.errors.log(error);
    return 0;
  }
}

/** Staff are signed out eight hours after they have signed in, whatever they are doing. */
export class StaffDay {
  constructor(
    private readonly logout = inject(LogoutService),
    private readonly age = ageOfSession,
  ) {}

  connect(): () => void {
    let end = 0;
    const begin = () => {
      const asked = Date.now();
      end = asked + longest;
      void this.age().then((age) => {
        end = asked + longest - age;
      });
    };
    begin();
    const endHearing = onBroadcast('VANDREL_SESSION_RENEWED', begin);
    // Every second: a device that sleeps skips long timers.
    const timer = setInterval(() => {
      if (Date.now() < end) return;
      clearInterval(timer);
      void this.end();
    }, tick);
    return () => {
      endHearing();
      clearInterval(timer);
    };
  }

  private async end() {
    await this.logout.proceedWithLogout(false);
    justLogout();
  }
}
