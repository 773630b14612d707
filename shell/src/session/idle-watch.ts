import { sendEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { throttle } from 'es-toolkit';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { LegacyAppActivityWatcher } from './legacy-activity';

const minute = 60_000;
const tick = 1000;
const keepAlivePeriod = 5 * minute;

/**
 * The storage key for the user's last activity in any tab. It is stored, because a sleeping tab
 * gets messages too late.
 */
const lastActivityKey = 'vandrel.app.landing.lastActivity';

/** The payload of the event `VANDREL_IDLE_USER_EVENT`. */
export type IdleEvent = { type: 'warning' | 'timeout' | 'loginRefresh' };

const idleSettings = {
  /** In minutes. */
  idleWarningDuration: 25,
  idleTimeoutDuration: 30,
  /** Events within this time count as one, in milliseconds. */
  userMovementCaptureResolution: 15,
  events: 'mousemove keydown mousewheel mousedown touchstart',
};

/** The events to send after some minutes without activity. The last one ends the watch. */
type Limits = readonly { minutes: number; type: IdleEvent['type'] }[];

interface IdleWatchOptions {
  limits: Limits;
  /** True while the sign-in form is shown, which has its own iframe. */
  isLogin: boolean;
  onActivity?(): void;
  settings: typeof idleSettings;
}

/**
 * Measures the time without user activity on this page, in its iframes and in other tabs. It reads
 * the clock every second, because long timers are delayed while a device sleeps. After sleeping,
 * only the latest event is sent.
 */
class IdleWatch {
  private readonly frames = inject(LegacyAppActivityWatcher);
  private readonly storage = inject(LocalStorage);
  private idleSince = 0;
  /** The last event that was sent since the last activity. */
  private sentType?: string;
  private position = '';
  private ends: (() => void)[] = [];

  constructor(private readonly options: IdleWatchOptions) {}

  startWatch(): void {
    this.stopWatch();
    this.idleSince = Date.now();
    this.sentType = undefined;
    const { settings, isLogin } = this.options;
    const { events, userMovementCaptureResolution } = settings;
    const listener = throttle(this.handleActivity, userMovementCaptureResolution);
    const controller = new AbortController();
    for (const name of events.split(' ')) {
      document.body.addEventListener(name, listener, {
        capture: true,
        passive: true,
        signal: controller.signal,
      });
    }
    const timer = setInterval(() => this.check(), tick);
    this.ends = [
      () => controller.abort(),
      () => listener.cancel(),
      () => clearInterval(timer),
      this.frames.start(events, listener, isLogin),
    ];
  }

  stopWatch(): void {
    for (const end of this.ends) end();
    this.ends = [];
  }

  /**
   * Ignores mouse events without a new position. Browsers fire them when something moves below the
   * pointer.
   */
  private readonly handleActivity = (event: Event) => {
    const { clientX, clientY } = event as MouseEvent;
    const position = `${clientX} ${clientY}`;
    if (event.type === 'mousemove' && position === this.position) return;
    if (clientX !== undefined) this.position = position;
    // Checks the time first. The touch that wakes up a phone must not extend a session that has
    // already expired.
    if (this.idleTime >= this.lastLimit.minutes * minute) return this.check();
    this.idleSince = Date.now();
    this.options.onActivity?.();
  };

  private get lastLimit() {
    return this.options.limits.at(-1)!;
  }

  private get idleTime() {
    const lastActivity = this.storage.get<number>(lastActivityKey) ?? 0;
    return Date.now() - Math.max(this.idleSince, lastActivity);
  }

  private check() {
    const { idleTime } = this;
    const reachedLimit = this.options.limits.findLast(
      ({ minutes }) => idleTime >= minutes * minute,
    );
    const type = reachedLimit?.type;
    if (type === this.sentType) return;
    this.sentType = type;
    if (!type) return;
    if (reachedLimit === this.lastLimit) this.stopWatch();
    sendEvent('vandrel.app.landing.shared.login', 'VANDREL_IDLE_USER_EVENT', {
      type,
    } satisfies IdleEvent);
  }
}

/**
 * Runs while a client user is signed in. User activity also keeps the server sessions of the
 * applications alive.
 */
export class IdleWatchService extends IdleWatch {
  static readonly registeredName = 'IdleWatchService';
  constructor(settings = idleSettings) {
    const stage = inject(StageApplicationManagerService);
    const storage = inject(LocalStorage);
    // Stores the time of the activity, not of the writing. A device that sleeps right after a touch
    // only writes it when it wakes up.
    const tellTabs = throttle((at: number) => storage.set(lastActivityKey, at), tick);
    const keepAlive = throttle(() => stage.keepSubAppsAlive(), keepAlivePeriod, {
      edges: ['leading'],
    });
    const limits: Limits = [
      { minutes: settings.idleWarningDuration, type: 'warning' },
      { minutes: settings.idleTimeoutDuration, type: 'timeout' },
    ];
    const onActivity = () => {
      tellTabs(Date.now());
      keepAlive();
    };
    super({ limits, isLogin: false, onActivity, settings });
  }
}

/** Runs while the sign-in form is open, because the server rejects a form that is too old. */
export class LoginIdleWatchService extends IdleWatch {
  static readonly registeredName = 'LoginIdleWatchService';
  constructor(settings = idleSettings) {
    const limits: Limits = [{ minutes: settings.idleTimeoutDuration, type: 'loginRefresh' }];
    super({ limits, isLogin: true, settings });
  }
}
