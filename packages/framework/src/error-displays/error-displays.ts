import { isQuiet, PortalError } from '../errors/errors';
import { Logger } from '../logger/logger';
import { Tracker } from '../tracking/tracking';
import { DisplayAreas } from './displays';

const logger = Logger.get('vandrel.errors');

/**
 * Shows failures in the `QelReusableError` of an id. A handler shows the error and returns nothing, so that it belongs at the
 * very end of a chain; whatever assumes success stands before it:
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

  /** For an error, or a text or translation key that says what went wrong. What the user cancelled is not shown. */
  createErrorHandler(displayId: string): (error: unknown) => undefined {
    return (error) => {
      if (isQuiet(error)) {
        logger.info(error);
        return;
      }
      // A text may name people and what they earn.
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
