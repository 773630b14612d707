import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { type Remover, remover } from '@vandrel/framework/remover';

const logger = Logger.get('vandrel.app.landing.LegacyAppActivityWatcher', { level: 'ALL' });

/**
 * Listens to events inside iframes, also after they open another page. Iframes of other domains are
 * skipped, because their documents aren't accessible.
 */
function attachActivityListener(
  frameSelector: string,
  events: string,
  callback: (event: Event) => void,
): () => void {
  const controller = new AbortController();
  const { signal } = controller;
  for (const frame of document.body.querySelectorAll<HTMLIFrameElement>(frameSelector)) {
    const listen = () => {
      for (const name of events.trim().split(/\s+/))
        frame.contentDocument?.addEventListener(name, callback, { signal, passive: true });
    };
    listen();
    frame.addEventListener('load', listen, { signal });
  }
  return () => controller.abort();
}

/**
 * Counts activity in the iframe of an older application or of the sign-in as activity of the user.
 */
export class LegacyAppActivityWatcher {
  static readonly registeredName = 'LegacyAppActivityWatcher';
  private listener?: { events: string; handler: (event: Event) => void };
  private detach: () => void = () => undefined;

  constructor() {
    // Another application has another iframe.
    inject(GlobalStateService).subscribe(({ isChangedApp }) => {
      if (isChangedApp && this.listener) this.attach('legacyAppIFrame');
    });
  }

  /** Starts listening. This replaces the previous listener. */
  start(events: string, handler: (event: Event) => void, isLoginFrame: boolean): Remover {
    const listener = { events, handler };
    this.listener = listener;
    this.attach(isLoginFrame ? 'login' : 'legacyAppIFrame');
    return remover(() => {
      if (this.listener !== listener) return;
      this.detach();
      this.listener = undefined;
    });
  }

  private attach(frameName: string) {
    this.detach();
    try {
      const { events, handler } = this.listener!;
      this.detach = attachActivityListener(`iframe[name="${frameName}"]`, events, handler);
    } catch (error) {
      logger.warn('User activity in the iframe can’t be observed.', error);
    }
  }
}
