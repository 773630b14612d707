import type { ApplicationInfo } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';

/** What an application is called in the current language. */
export const appName = (app: ApplicationInfo): string => app.i18n?.[inject(LocaleService).getLocaleId()]?.name ?? app.name;
