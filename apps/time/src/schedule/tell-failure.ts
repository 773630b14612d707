import type { Day } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';

/** Whoever has closed the day meanwhile would take it for done. */
export function tellFailure(day: Day, text: string): void {
  const message = new VandrelMessage(undefined, text, 'ERROR', [], dates.day(day, 'weekday'));
  void inject(INotificationService).displaySingleMessage({ message, options: { isUnasked: true } });
}
