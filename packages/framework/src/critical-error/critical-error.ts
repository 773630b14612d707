import { isQuiet } from '../errors/errors';
import { Logger } from '../logger/logger';
import { Tracker } from '../tracking/tracking';

const logger = Logger.get('vandrel.errors');
let draw: (supportId: string) => void = () => undefined;
let showing = false;

/**
 * The full-page error screen, shown when the portal can't continue. It is shown once: further
 * errors are only logged.
 */
export const criticalError = {
  get showing() {
    return showing;
  },
  show(error: unknown): void {
    const supportId = Tracker.generateUUID();
    // From now on, logged errors contain the support id that the user sees and can tell to support.
    if (!showing) Tracker.static.setContext('supportId', supportId);
    Tracker.errors.log(error);
    if (showing) return;
    showing = true;
    Tracker.events.fire('Critical error', { supportId, severity: 'FATAL' });
    Tracker.collectors.enable();
    draw(supportId);
  },
  /**
   * Called by the shell. `drawScreen` draws the error screen, which appears for every unhandled
   * rejection that isn't a cancellation. `tell` shows a message for errors after which the page
   * still works, such as a blocked window.
   */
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
