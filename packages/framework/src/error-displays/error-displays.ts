import { isQuiet, PortalError } from '../errors/errors';
import { Logger } from '../logger/logger';
import { Tracker } from '../tracking/tracking';
import { DisplayAreas } from './displays';

const logger = Logger.get('vandrel.errors');

/**
 * Shows errors in the `QelReusableError` with a certain id. The handler shows the error and returns
 * undefined. So call it at the very end, after everything that assumes success:
 *
 *     try {
 *       await this.service.save(check);
 *       await this.toasts.showSimpleToast('vandrel.app.payroll.saved');
 *     } catch (error) {
 *       this.errors.createErrorHandler('payroll-save')(error);
 *     }
 */
export class ErrorHandler {
  static readonly registeredName = 'ErrorHandler';
  constructor(readonly displays = new DisplayAreas<unknown>()) {}

  /**
   * Returns a handler that shows an error in the area with this id. Besides errors, it accepts a
   * text or a translation key. Cancellations by the user aren't shown.
   */
  createErrorHandler(displayId: string): (error: unknown) => undefined {
    return (error) => {
      if (isQuiet(error)) {
        logger.info(error);
        return;
      }
      // Texts aren't logged, because they may contain names and pay.
      if (typeof error !== 'string') this.trackError(error);
      this.displays.show(displayId, error ?? new PortalError());
    };
  }

  hideErrorComponent(displayId: string): void {
    this.displays.clear(displayId);
  }

  trackError(error: unknown): void {
    Tracker.errors.log(error);
  }
}
