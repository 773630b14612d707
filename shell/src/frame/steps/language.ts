import { IllegalArgumentError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import {
  chosenLanguage,
  fallbackLanguage,
  queryWithLanguage,
  rememberLanguage,
} from '@vandrel/framework/language';
import { LocaleService } from '@vandrel/framework/locale';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { firstValueFrom } from 'rxjs';
import type { StartUpStep } from '../start-up-steps';

const savedLanguage = () =>
  firstValueFrom(inject(UserPreferencesService).get<string>('language', fallbackLanguage));

/**
 * Sets the language. The one that the user chose on the sign-in page is used first, then the saved
 * preference.
 */
export const setTranslation: StartUpStep = {
  name: 'setTranslation',
  dependsOn: ['login'],
  async execute() {
    const language = chosenLanguage() ?? (await savedLanguage());
    try {
      inject(LocaleService).setLocaleId(language);
    } catch {
      Tracker.errors.log(
        new IllegalArgumentError('Invalid languagePreference in setTranslations step.', {
          data: fallbackLanguage,
        }),
      );
      inject(LocaleService).setLocaleId(fallbackLanguage);
      void inject(UserPreferencesService).set('language', fallbackLanguage);
    }
  },
};

/**
 * Client administrators always use the fallback language. If another one is set, the page reloads.
 */
export const setTranslationsPhase2: StartUpStep = {
  name: 'setTranslationsPhase2',
  dependsOn: ['setTranslation', 'setUserInfoHelper'],
  async execute() {
    const { helper } = UserInfoHelper;
    if (
      isStaff() ||
      !helper.getHasAdmin() ||
      inject(LocaleService).getLocaleId() === fallbackLanguage
    )
      return;
    rememberLanguage(fallbackLanguage);
    const query = queryWithLanguage(fallbackLanguage);
    if (query === location.search) location.reload();
    else location.replace(`${query}${location.hash}`);
    // Never resolves, because the page is reloading and no other step may run.
    await new Promise(() => undefined);
  },
};

/** Saves the language that an employee chose on the sign-in page as their preference. */
export const setTranslationsPhase3: StartUpStep = {
  name: 'setTranslationsPhase3',
  dependsOn: ['setTranslationsPhase2'],
  execute() {
    const { helper } = UserInfoHelper;
    const explicitLanguage = chosenLanguage();
    if (!explicitLanguage || isStaff() || helper.getHasAdmin()) return;
    void savedLanguage().then((stored) => {
      if (stored !== explicitLanguage)
        void inject(UserPreferencesService).set('language', explicitLanguage);
    });
  },
};

export const doTranslations: StartUpStep = {
  name: 'doTranslations',
  dependsOn: ['setTranslationsPhase2'],
  async execute() {
    await inject(LocaleService).ready();
  },
};
