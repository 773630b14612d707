import { IllegalArgumentError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { chosenLanguage, fallbackLanguage, queryWithLanguage, rememberLanguage } from '@vandrel/framework/language';
import { LocaleService } from '@vandrel/framework/locale';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { firstValueFrom } from 'rxjs';
import type { StartUpStep } from '../start-up-steps';

const preference = () => firstValueFrom(inject(UserPreferencesService).get<string>('language', fallbackLanguage));

/** What the visitor chose on the way in counts before what they once stored. */
export const setTranslation: StartUpStep = {
  name: 'setTranslation',
  after: ['login'],
  async execute() {
    const language = chosenLanguage() ?? (await preference());
    try {
      inject(LocaleService).setLocaleId(language);
    } catch {
      Tracker.errors.log(new IllegalArgumentError('Invalid languagePreference in setTranslations step.', { data: fallbackLanguage }));
      inject(LocaleService).setLocaleId(fallbackLanguage);
      void inject(UserPreferencesService).set('language', fallbackLanguage);
    }
  },
};

/** Administrators of client companies always use the fallback language: the page starts again in it. */
export const setTranslationsPhase2: StartUpStep = {
  name: 'setTranslationsPhase2',
  after: ['setTranslation', 'setUserInfoHelper'],
  async execute() {
    const { helper } = UserInfoHelper;
    if (isStaff() || !helper.getHasAdmin() || inject(LocaleService).getLocaleId() === fallbackLanguage) return;
    rememberLanguage(fallbackLanguage);
    const query = queryWithLanguage(fallbackLanguage);
    if (query === location.search) location.reload();
    else location.replace(`${query}${location.hash}`);
    // The page is leaving: nothing after this step may run.
    await new Promise(() => undefined);
  },
};

/** An employee's stored preference follows the language that they choose on the way in. */
export const setTranslationsPhase3: StartUpStep = {
  name: 'setTranslationsPhase3',
  after: ['setTranslationsPhase2'],
  execute() {
    const { helper } = UserInfoHelper;
    const chosen = chosenLanguage();
    if (!chosen || isStaff() || helper.getHasAdmin()) return;
    void preference().then((stored) => {
      if (stored !== chosen) void inject(UserPreferencesService).set('language', chosen);
    });
  },
};

export const doTranslations: StartUpStep = {
  name: 'doTranslations',
  after: ['setTranslationsPhase2'],
  async execute() {
    await inject(LocaleService).ready();
  },
};
