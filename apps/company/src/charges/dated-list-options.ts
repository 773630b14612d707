import { optionsFilter } from '@vandrel/framework/filters';
import { minRowsForSearch } from '../min-rows-for-search';
import { dateStatusTexts } from './job-or-assignment-form';

/**
 * Options for lists of records with a start and an end. At first, they hide records that have
 * ended.
 */
export const datedListOptions = {
  filters: { span: optionsFilter(dateStatusTexts, ['current', 'coming']) },
  size: 50,
  sizes: [50, 100, 200],
  minRowsForSearch,
};
