import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';

/** What a code is called. One that the recordkeeper has added since goes by what it says itself. Views call `useText`, too. */
export function activityName(code: string | undefined, description?: string): string {
  const { has, text } = inject(LocaleService);
  const key = [`retirement.activity.${code}`, `retirement.source.${code}`].find(has);
  return key ? text(key) : description || code || '--';
}
