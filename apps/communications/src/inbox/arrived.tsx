import { create } from '@vandrel/core/formatters';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { memoize } from 'es-toolkit';
import type { Key } from '../texts/en';

const formatIn = memoize((locale: string) => create({ locale }));

/** How long ago it has come: never later than now, whatever the clocks say. */
export function Arrived({ since }: { since?: string }) {
  useText<Key>();
  const moment = new Date(since ?? '').getTime();
  if (Number.isNaN(moment)) return null;
  const now = Date.now();
  const { toRelativeDateTime } = formatIn(inject(LocaleService).getLocaleId());
  return <time dateTime={since}>{toRelativeDateTime(now, Math.min(now, moment))}</time>;
}
