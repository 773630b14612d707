import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { Tracker } from '@vandrel/framework/tracking';

const logger = Logger.get('vandrel.app.landing.shared.legacyLanding.analytics');

/** These dimensions mark events of the older portal. */
const classic = { dimension32: 'Classic', dimension81: 'Flash' };

const withoutCache = (text: string) => text.replace('uiCache/', '');

/** The functions by which older applications send analytics events. */
export const legacyAnalytics = {
  /**
   * Reports a duration or a time. Times from older applications have more digits than JavaScript
   * times, so they are shortened.
   */
  timing(category: string, variable: string, value: unknown, label: string): void {
    const now = Date.now();
    const tooLong = 10 ** String(now).length;
    let duration = Number(value);
    if (Number.isFinite(duration) && Math.abs(duration) >= tooLong) {
      while (Math.abs(duration) >= tooLong) duration /= 10;
      duration = Math.abs(duration - now);
    }
    Tracker.marks.start(variable);
    Tracker.marks.stop(variable, { category, variable: label, stop: now + duration });
    Tracker.events.fire(variable, { category, label, value: duration, ...classic });
  },

  /**
   * Sets the page for the next state, because an application may report it while the previous one
   * is still current.
   */
  page(page: string, title: string): void {
    const remove = inject(GlobalStateService).subscribe(() => {
      remove();
      Tracker.static.setContext('screen', withoutCache(title), { page: withoutCache(page) });
    });
  },

  event(
    category: string,
    action: string,
    label: string,
    value: unknown,
    more?: Record<string, unknown>,
  ): void {
    const record = { category, label, value, ...classic, ...more };
    logger.info('event', action, record);
    Tracker.events.fire(action, record);
  },
};
