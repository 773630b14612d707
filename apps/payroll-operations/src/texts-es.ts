import { es as card } from './card/texts/es';
import { es as health } from './health/texts/es';
import { es as invoice } from './invoice/texts/es';
import { es as recommendations } from './recommendations/texts/es';

/** Those of the whole area: the dashboard asks for one file. */
export const es = { ...card, ...health, ...invoice, ...recommendations };
