import { tokenize } from '@vandrel/core/data';
import { isNotNil, mapValues, pickBy } from 'es-toolkit';

const joined = (value: unknown) => (Array.isArray(value) ? value.join('|') : value);

/** Addresses with placeholders, such as `/companies/:caid`, for windows and links. */
export const UrlMapper = {
  /** What has no placeholder goes into the query; a list is joined by "|"; what is absent is left out. */
  buildUrl(template: string, values: Record<string, any> = {}): string {
    return tokenize(template, mapValues(pickBy(values, isNotNil), joined));
  },
};
