import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';

/**
 * Returns the text for a code. For an unknown code, it is the recordkeeper's description.
 * Components have to call `useText`, too, so that they update with the language.
 */
export function activityName(code: string | undefined, description?: string): string {
  const { has, text } = inject(LocaleService);
  const key = [`retirement.activity.${code}`, `retirement.source.${code}`].find(has);
  return key ? text(key) : description || code || '--';
}
