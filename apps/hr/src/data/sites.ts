import { htmlregistry } from '@vandrel/framework/page';

/** The address of a partner's website. Undefined if this portal doesn't work with the partner. */
export const siteOf = (
  partner: 'handbook' | 'taxCredits' | 'formI9' | 'classic',
): string | undefined => htmlregistry.paths[`vandrel.hr.${partner}`];
