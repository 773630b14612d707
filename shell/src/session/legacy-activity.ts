import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { type Remover, remover } from '@vandrel/framework/remover';

const logger = Logger.get('vandrel.app.landing.LegacyAppActivityWatcher', { level: 'ALL' });

/**
 * Hears what happens inside frames: one listener for each event on each document, also on those that a frame turns to later.
 * A frame of another domain keeps its document to itself, and is left out.
 */
function attachActivityListener(frameSelector: string, events: string, callback: (event: Event) => void): () => void {
  const controller = new AbortController();
  const { signal } = controller;
  for (const frame of document.body.querySelectorAll<HTMLIFrameElement>(frameSelector)) {
    const listen = () => {
      for (const name of events.trim().split(/\s+/)) frame.contentDocument?.addEventListener(name, callback, { signal, passive: true });
    };
    listen();
    frame.addEventListener('load', listen, { signal });
  }
  return () => controller.abort();
}

/** Typing and clicking in the frame of a legacy application, or of the sign-in, is activity too. */
export class LegacyAppActivityWatcher {
  static readonly registeredName = 'LegacyAppActivityWatcher';
  private wanted?: { events: string; handler: (event: Event) => void };
  private detach: () => void = () => undefined;

  constructor() {
    // Another application brings another frame.
    inject(GlobalStateService).subscribe(({ isChangedApp }) => {
      if (isChangedApp && this.wanted) this.attach('legacyAppIFrame');
    });
  }

  /** In place of what it was told before. */
  start(events: string, handler: (event: Event) => void, isLoginFrame: boolean): Remover {
    const wanted = { events, handler };
    this.wanted = wanted;
    this.attach(isLoginFrame ? 'login' : 'legacyAppIFrame');
    return remover(() => {
      if (this.wanted !== wanted) return;
      this.detach();
      this.wanted = undefined;
    });
  }

  private attach(frameName: string) {
    this.detach();
    try {
      const { events, handler } = this.wanted!;
      this.detach = attachActivityListener(`iframe[name="${frameName}"]`, events, handler);
    } catch (error) {
      logger.warn('The activity in the frame cannot be heard.', error);
    }
  }
}
