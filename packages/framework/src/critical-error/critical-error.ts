import { isQuiet } from '../errors/errors';
import { Logger } from '../logger/logger';
import { Tracker } from '../tracking/tracking';

const logger = Logger.get('vandrel.errors');
let draw: (supportId: string) => void = () => undefined;
let showing = false;

/** The screen that takes the place of the page when nothing can go on. There is one; a second error is only tracked. */
export const criticalError = {
  get showing() {
    return showing;
  },
  show(error: unknown): void {
    const supportId = Tracker.generateUUID();
    // Whatever is tracked from now on is found by the number that the user reads to us.
    if (!showing) Tracker.static.setContext('supportId', supportId);
    Tracker.errors.log(error);
    if (showing) return;
    showing = true;
    Tracker.events.fire('Critical error', { supportId, severity: 'FATAL' });
    Tracker.collectors.enable();
    draw(supportId);
  },
  /** The shell says how the screen is drawn, and takes every rejection that nobody handled. `tell` is for what leaves the page as it was. */
  install(drawScreen: (supportId: string) => void, tell: (error: unknown) => void): void {
    draw = drawScreen;
    window.addEventListener('unhandledrejection', (event) => {
      const { reason } = event;
      const isBlocked = reason?.name === 'WindowBlockedError';
      if (!isBlocked && !isQuiet(reason)) return criticalError.show(reason);
      event.preventDefault();
      if (isBlocked) tell(reason);
      else logger.info(reason);
    });
  },
};
