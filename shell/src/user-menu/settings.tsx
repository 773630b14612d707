import './settings.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerManager, useDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import {
  type Language,
  languages,
  queryWithLanguage,
  rememberLanguage,
} from '@vandrel/framework/language';
import { loadOnce } from '@vandrel/framework/load';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { useEffect, useState } from 'react';
import { leaveTo } from '../session/leave-to';
import type { Key } from '../texts/en';

/** Administrators can't choose a language. */
const canChooseLanguage = () => isStaff() || !UserInfoHelper.helper.getHasAdmin();
/** Each language is named in itself, so that users can find it without knowing the other one. */
const languageNames: Record<Language, string> = { en: 'English', es: 'Español' };

/** Loads this setting and its code only in the phone app. */
const fetchFingerprint = async () => {
  if (!nativeBridge()) return undefined;
  const { fetchFingerprintChoice, FingerprintField } = await import(
    '../native/login/fingerprint-choice'
  );
  const choice = await fetchFingerprintChoice();
  return choice && { choice, View: FingerprintField };
};

/**
 * The drawer with the user's settings: the language, and fingerprint or face recognition on phones.
 */
export function Settings() {
  const text = useText<Key>();
  const drawer = useDrawer();
  const currentLanguage = inject(LocaleService).getLocaleId() as Language;
  const [language, setLanguage] = useState(currentLanguage);
  const [isSaving, setIsSaving] = useState(false);
  const drawers = inject(DrawerManager);
  const { load: fingerprint } = useController(() => loadOnce(fetchFingerprint));
  useEffect(() => {
    if (drawer) void drawers.registerDrawer(drawer, { id: drawer.id });
  }, [drawer, drawers]);

  const close = () => drawers.closeDrawer('appDrawer').catch(() => undefined);
  const save = async () => {
    setIsSaving(true);
    try {
      await fingerprint.value?.choice.save();
      if (language === currentLanguage) return await close();
      rememberLanguage(language);
      await inject(UserPreferencesService).set('language', language);
      // Reloads the page in the new language, unless the user stays with unsaved changes.
      await leaveTo(`${queryWithLanguage(language)}${location.hash}`);
    } finally {
      setIsSaving(false);
    }
  };
  const actions = (
    <>
      <ZrtButton data-variant="tertiary" onClick={() => void close()}>
        {text('qel.core.label.cancel')}
      </ZrtButton>
      <ZrtButton
        data-variant="primary"
        aria-busy={isSaving || undefined}
        onClick={() => void save()}
      >
        {text('qel.core.label.save')}
      </ZrtButton>
    </>
  );
  return (
    <DrawerFrame title="qel.landing.userMenu.preferences" actions={actions}>
      {canChooseLanguage() && (
        <fieldset className="settings-language">
          <legend>{text('qel.landing.settings.language')}</legend>
          {languages.map((option) => (
            <label key={option} lang={option}>
              <input
                type="radio"
                name="language"
                checked={option === language}
                onChange={() => setLanguage(option)}
              />
              {languageNames[option]}
            </label>
          ))}
        </fieldset>
      )}
      {nativeBridge() && (
        <QelLoad load={fingerprint}>{({ choice, View }) => <View choice={choice} />}</QelLoad>
      )}
    </DrawerFrame>
  );
}
