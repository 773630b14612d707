import { options } from '@vandrel/framework/filters';
import { fewest } from '../fewest';
import { spans } from './charge-form';

/** What the lists of all that holds for some time have in common: whatever has ended is out of sight at first. */
export const datedList = {
  filters: { span: options(spans, ['current', 'coming']) },
  size: 50,
  sizes: [50, 100, 200],
  searchFrom: fewest,
};
