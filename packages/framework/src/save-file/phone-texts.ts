import type { TextSource } from '../locale/locale';

export const en = {
  'files.saved': 'Saved as {0}',
  'files.failed': 'The file could not be opened',
  'files.notReached': 'Check your connection, and try again.',
  'files.notSignedIn': 'You’re not signed in. Sign in, and try again.',
  'files.noSpace': 'There is no room for it on your phone. Delete something, and try again.',
  'files.notAllowed':
    'The app may not save files. Allow it in your phone’s settings, and try again.',
  'files.noApp':
    'Your phone has no app for files of this kind. Install one, or open the file on a computer.',
};
export type Key = keyof typeof en;

const es: Record<Key, string> = {
  'files.saved': 'Guardado como {0}',
  'files.failed': 'No se pudo abrir el archivo',
  'files.notReached': 'Compruebe su conexión e inténtelo de nuevo.',
  'files.notSignedIn': 'No ha iniciado sesión. Iníciela e inténtelo de nuevo.',
  'files.noSpace': 'No hay espacio para él en su teléfono. Elimine algo e inténtelo de nuevo.',
  'files.notAllowed':
    'La aplicación no puede guardar archivos. Permítalo en la configuración de su teléfono e inténtelo de nuevo.',
  'files.noApp':
    'Su teléfono no tiene ninguna aplicación para archivos de este tipo. Instale una, o abra el archivo en una computadora.',
};

/** Loaded separately, because only phones need these texts. */
export const phoneTexts: TextSource = async (localeId) => (localeId === 'es' ? es : en);
