import { tokenize } from '@vandrel/core/data';
import { isNotNil, mapValues, pickBy } from 'es-toolkit';

const joined = (value: unknown) => (Array.isArray(value) ? value.join('|') : value);

/** Fills in URLs with placeholders, such as `/companies/:caid`, for windows and links. */
export const UrlMapper = {
  /**
   * Values without a placeholder are added to the query. Lists are joined with "|", and missing
   * values are left out.
   */
  buildUrl(template: string, values: Record<string, any> = {}): string {
    return tokenize(template, mapValues(pickBy(values, isNotNil), joined));
  },
};
