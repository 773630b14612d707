import { deburr } from 'es-toolkit';

/** As texts are compared in a search: nobody types the accents of a name to find it, and a phone writes other apostrophes than a keyboard. */
export const folded = (text = ''): string => deburr(text).toLowerCase().replaceAll('’', "'");
