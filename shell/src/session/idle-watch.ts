import { sendEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { throttle } from 'es-toolkit';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { LegacyAppActivityWatcher } from './legacy-activity';

const minute = 60_000;
const tick = 1000;
const keepAlivePeriod = 5 * minute;

/** When somebody was last active in any tab. Written down, since a tab that has slept gets its messages too late. */
const lastActivity = 'vandrel.app.landing.lastActivity';

/** Announced as `VANDREL_IDLE_USER_EVENT`. */
export type IdleEvent = { type: 'warning' | 'timeout' | 'loginRefresh' };

const idleSettings = {
  /** In minutes. */
  idleWarningDuration: 25,
  idleTimeoutDuration: 30,
  /** In milliseconds: events that follow one another faster count as one. */
  userMovementCaptureResolution: 15,
  events: 'mousemove keydown mousewheel mousedown touchstart',
};

/** After so many minutes without any activity, the announcement. The last one ends the watch. */
type Limits = readonly (readonly [minutes: number, type: IdleEvent['type']])[];

/**
 * Measures how long nobody has done anything, here, in a frame of ours or in another tab. The clock is read every second, since
 * a device that sleeps skips long timers: what has passed meanwhile is noticed when it wakes, and only the last of it told.
 */
class IdleWatch {
  private readonly frames = inject(LegacyAppActivityWatcher);
  private readonly storage = inject(LocalStorage);
  private idleSince = 0;
  private told?: string;
  private position = '';
  private ends: (() => void)[] = [];

  constructor(
    private readonly limits: Limits,
    private readonly isLogin: boolean,
    private readonly onActivity: () => void,
    private readonly settings: typeof idleSettings,
  ) {}

  startWatch(): void {
    this.stopWatch();
    this.idleSince = Date.now();
    this.told = undefined;
    const { events, userMovementCaptureResolution } = this.settings;
    const notice = throttle(this.notice, userMovementCaptureResolution);
    const controller = new AbortController();
    for (const name of events.split(' ')) {
      document.body.addEventListener(name, notice, { capture: true, passive: true, signal: controller.signal });
    }
    const timer = setInterval(() => this.check(), tick);
    this.ends = [
      () => controller.abort(),
      () => notice.cancel(),
      () => clearInterval(timer),
      this.frames.start(events, notice, this.isLogin),
    ];
  }

  stopWatch(): void {
    for (const end of this.ends) end();
    this.ends = [];
  }

  /** Browsers also report a pointer that something has moved under. */
  private readonly notice = (event: Event) => {
    const { clientX, clientY } = event as MouseEvent;
    const position = `${clientX} ${clientY}`;
    if (event.type === 'mousemove' && position === this.position) return;
    if (clientX !== undefined) this.position = position;
    // The touch that wakes a phone may come before the clock is read: it doesn't make up for the night.
    if (this.idle >= this.limits.at(-1)![0] * minute) return this.check();
    this.idleSince = Date.now();
    this.onActivity();
  };

  private get idle() {
    return Date.now() - Math.max(this.idleSince, this.storage.get<number>(lastActivity) ?? 0);
  }

  private check() {
    const { idle } = this;
    const [, type] = this.limits.findLast(([minutes]) => idle >= minutes * minute) ?? [];
    if (type === this.told) return;
    this.told = type;
    if (!type) return;
    if (type === this.limits.at(-1)?.[1]) this.stopWatch();
    sendEvent('vandrel.app.landing.shared.login', 'VANDREL_IDLE_USER_EVENT', { type } satisfies IdleEvent);
  }
}

/** While a client user is signed in. Whoever works here also keeps the sessions of the applications alive. */
export class IdleWatchService extends IdleWatch {
  static readonly registeredName = 'IdleWatchService';
  constructor(settings = idleSettings) {
    const stage = inject(StageApplicationManagerService);
    const storage = inject(LocalStorage);
    // With its own moment: a device that falls asleep right after a touch writes it down when it wakes.
    const tellTabs = throttle((at: number) => storage.set(lastActivity, at), tick);
    const keepAlive = throttle(() => stage.keepSubAppsAlive(), keepAlivePeriod, { edges: ['leading'] });
    const limits: Limits = [
      [settings.idleWarningDuration, 'warning'],
      [settings.idleTimeoutDuration, 'timeout'],
    ];
    const onActivity = () => {
      tellTabs(Date.now());
      keepAlive();
    };
    super(limits, false, onActivity, settings);
  }
}

/** While the sign-in shows: a form that has stood there for so long would no longer be taken. */
export class LoginIdleWatchService extends IdleWatch {
  static readonly registeredName = 'LoginIdleWatchService';
  constructor(settings = idleSettings) {
    super([[settings.idleTimeoutDuration, 'loginRefresh']], true, () => undefined, settings);
  }
}
