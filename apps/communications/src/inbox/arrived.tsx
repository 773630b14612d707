import { momentOf } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { ago } from './ago';

/** How long ago it has come. */
export function Arrived({ since }: { since?: string }) {
  const moment = momentOf(since ?? '');
  if (Number.isNaN(moment)) return null;
  return (
    <time dateTime={since} data-testid="dateReceived">
      {ago(inject(LocaleService).getLocaleId(), moment, Date.now())}
    </time>
  );
}
