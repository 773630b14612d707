import type { ApplicationInfo } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';

const keyPrefix = 'qel.landing.label.leftnav.applications.name.';

/**
 * Returns the name of an application in the current language. It comes from its own record, or from
 * our translations, or else is its plain name.
 */
export function nameOf(
  entry: { name: string; i18n?: ApplicationInfo['i18n'] },
  key: string,
): string {
  const locale = inject(LocaleService);
  const fullKey = keyPrefix + key;
  return (
    entry.i18n?.[locale.getLocaleId()]?.name ??
    (locale.has(fullKey) ? locale.text(fullKey) : entry.name)
  );
}

export const appName = (app: ApplicationInfo): string => nameOf(app, app.id);
