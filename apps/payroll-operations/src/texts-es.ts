import { es as card } from './card/texts/es';
import { es as health } from './health/texts/es';
import { es as invoice } from './invoice/texts/es';
import { es as recommendations } from './recommendations/texts/es';

/** The texts of all payroll tiles in one file, so that the dashboard needs only one request. */
export const es = { ...card, ...health, ...invoice, ...recommendations };
