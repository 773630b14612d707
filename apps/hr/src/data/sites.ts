import { htmlregistry } from '@vandrel/framework/page';

/** Of a partner, where this portal works with one. */
export const siteOf = (partner: 'handbook' | 'taxCredits' | 'formI9' | 'classic'): string | undefined =>
  htmlregistry.paths[`vandrel.hr.${partner}`];
