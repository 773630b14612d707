import { deburr } from 'es-toolkit';

/** As texts are compared in a search: nobody types the accents of a name to find it. */
export const folded = (text = ''): string => deburr(text).toLowerCase();
