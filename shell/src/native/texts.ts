import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';

/**
 * These texts are part of the code, because they may be needed before the translations are loaded.
 */
const en = {
  offline: 'You’re offline. The portal opens as soon as you’re connected again.',
  cookies: 'We use cookies to keep you signed in and to see how the portal is used.',
  accept: 'OK',
  close: 'Close',
  dismiss: 'Dismiss',
  noReader:
    'You can preview this file. To open it on your device, install a PDF reader from the Google Play Store and come back.',
};
const es: typeof en = {
  offline: 'No tiene conexión. El portal se abrirá en cuanto vuelva a conectarse.',
  cookies: 'Usamos cookies para mantener su sesión iniciada y para saber cómo se usa el portal.',
  accept: 'Aceptar',
  close: 'Cerrar',
  dismiss: 'Cerrar',
  noReader:
    'Puede ver este archivo aquí. Para abrirlo en su dispositivo, instale un lector de PDF desde Google Play Store y vuelva.',
};

export const phoneText = (key: keyof typeof en): string =>
  (inject(LocaleService).getLocaleId() === 'es' ? es : en)[key];
