import { momentOf } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { ago } from './ago';

/** How long ago it has come. */
export function Arrived({ since }: { since?: string }) {
  useText<Key>();
  const moment = momentOf(since ?? '');
  if (Number.isNaN(moment)) return null;
  return (
    <time dateTime={since} data-testid="dateReceived">
      {ago(inject(LocaleService).getLocaleId(), moment, Date.now())}
    </time>
  );
}
