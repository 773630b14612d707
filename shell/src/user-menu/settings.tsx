import './settings.css';
import { DrawerManager, useDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { type Language, languages, queryWithLanguage, rememberLanguage } from '@vandrel/framework/language';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { useEffect, useState } from 'react';
import { leaveTo } from '../session/leave-to';
import type { Key } from '../texts/en';

/** Each in its own words: whoever needs it may not read the other. */
const names: Record<Language, string> = { en: 'English', es: 'Español' };

/** What users set for themselves, on every device. */
export function Settings() {
  const text = useText<Key>();
  const drawer = useDrawer();
  const current = inject(LocaleService).getLocaleId() as Language;
  const [language, setLanguage] = useState(current);
  const [isSaving, setIsSaving] = useState(false);
  const drawers = inject(DrawerManager);
  useEffect(() => {
    if (drawer) void drawers.registerDrawer(drawer, { id: drawer.id });
  }, [drawer, drawers]);

  const close = () => drawers.closeDrawer('appDrawer').catch(() => undefined);
  const save = async () => {
    if (language === current) return close();
    setIsSaving(true);
    try {
      rememberLanguage(language);
      await inject(UserPreferencesService).set('language', language);
      // The page starts again in it, unless the user stays with unsaved work.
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
      <ZrtButton data-variant="primary" aria-busy={isSaving || undefined} onClick={() => void save()}>
        {text('qel.core.label.save')}
      </ZrtButton>
    </>
  );
  return (
    <DrawerFrame title={text('qel.landing.userMenu.preferences')} actions={actions}>
      <fieldset className="settings-language">
        <legend>{text('qel.landing.settings.language')}</legend>
        {languages.map((one) => (
          <label key={one} lang={one}>
            <input type="radio" name="language" checked={one === language} onChange={() => setLanguage(one)} />
            {names[one]}
          </label>
        ))}
      </fieldset>
    </DrawerFrame>
  );
}
