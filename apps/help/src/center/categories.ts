import { keyBy } from 'es-toolkit';
import { helpCenter } from '../data/help-center';
import type { CategoryMap } from './views';

/**
 * Returns the categories by their id, in the order of the service. Views that have loaded them
 * already pass them on.
 */
export async function loadCategories(known?: CategoryMap): Promise<CategoryMap> {
  if (known) return known;
  return keyBy(await helpCenter.categories(), ({ id }) => id);
}
