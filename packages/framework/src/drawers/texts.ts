import { useSyncExternalStore } from 'react';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';

const en = {
  drawer: 'Drawer',
  panel: 'Panel',
  back: 'Back',
  close: 'Close',
};
const es: typeof en = {
  drawer: 'Panel lateral',
  panel: 'Panel',
  back: 'Volver',
  close: 'Cerrar',
};

/** The few texts that drawers and panels have of their own, in the language of the page. */
export function useAreaTexts(): typeof en {
  const locale = inject(LocaleService);
  return useSyncExternalStore(locale.subscribe, () => locale.getLocaleId()) === 'es' ? es : en;
}
