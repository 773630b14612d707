import { parseServiceTime } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { relativeTimeText } from './relative-time-text';

export function TimeAgo({ since }: { since?: string }) {
  const moment = parseServiceTime(since ?? '');
  if (Number.isNaN(moment)) return null;
  return (
    <time dateTime={since} data-testid="dateReceived">
      {relativeTimeText(inject(LocaleService).getLocaleId(), moment, Date.now())}
    </time>
  );
}
