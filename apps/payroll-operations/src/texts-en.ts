import { en as card } from './card/texts/en';
import { en as health } from './health/texts/en';
import { en as invoice } from './invoice/texts/en';
import { en as recommendations } from './recommendations/texts/en';

/** The texts of all payroll tiles in one file, so that the dashboard needs only one request. */
export const en = { ...card, ...health, ...invoice, ...recommendations };
