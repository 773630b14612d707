import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { justLogout, LogoutService } from './logout';
import { askSession } from './session-guard';

const longest = 8 * 60 * 60_000;
const tick = 1000;

/** How long ago the session began. Its server knows: this page may be the second of the day, and its clock wrong. */
async function ageOfSession(): Promise<number> {
  try {
    const { age } = await (await askSession()).json();
    return Number(age) || 0;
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
    let end = Date.now() + longest;
    void this.age().then((age) => {
      end -= age;
    });
    // Every second: a device that sleeps skips long timers.
    const timer = setInterval(() => {
      if (Date.now() < end) return;
      clearInterval(timer);
      void this.end();
    }, tick);
    return () => clearInterval(timer);
  }

  private async end() {
    await this.logout.proceedWithLogout(false);
    justLogout();
  }
}
