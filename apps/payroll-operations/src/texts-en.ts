import { en as card } from './card/texts/en';
import { en as health } from './health/texts/en';
import { en as invoice } from './invoice/texts/en';
import { en as recommendations } from './recommendations/texts/en';

/** Those of the whole area: the dashboard asks for one file. */
export const en = { ...card, ...health, ...invoice, ...recommendations };
