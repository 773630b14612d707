import { keyBy } from 'es-toolkit';
import { helpCenter } from '../data/help-center';
import type { CategoryMap } from './views';

/** By topic, in their order. Whoever has them already hands them on. */
export async function categoriesOf(known?: CategoryMap): Promise<CategoryMap> {
  if (known) return known;
  return keyBy(await helpCenter.categories(), ({ id }) => id);
}
