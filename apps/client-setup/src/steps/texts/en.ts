import { en as bank } from '../bank/texts/en';
import { en as contact } from '../contact/texts/en';
import { en as general } from '../general/texts/en';
import { en as legal } from '../legal/texts/en';
import { en as storing } from '../storing/texts/en';

/** Those of all steps. */
export const en = { ...bank, ...contact, ...general, ...legal, ...storing };
