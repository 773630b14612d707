import { optionsFilter } from '@vandrel/framework/filters';
import { minRowsForSearch } from '../min-rows-for-search';
import { dateStatusTexts } from './charge-form';

/** What the lists of all that holds for some time have in common: whatever has ended is out of sight at first. */
export const datedListOptions = {
  filters: { span: optionsFilter(dateStatusTexts, ['current', 'coming']) },
  size: 50,
  sizes: [50, 100, 200],
  minRowsForSearch,
};
