// Written by packages/zarnet/scripts/wrappers.mjs.
import '../autocomplete/autocomplete';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtAutocomplete = reactWrapper('zrt-autocomplete');
