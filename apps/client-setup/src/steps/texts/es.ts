import { es as bank } from '../bank/texts/es';
import { es as contact } from '../contact/texts/es';
import { es as general } from '../general/texts/es';
import { es as legal } from '../legal/texts/es';
import { es as storing } from '../storing/texts/es';

/** Those of all steps. */
export const es = { ...bank, ...contact, ...general, ...legal, ...storing };
