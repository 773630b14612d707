import { keyBy } from 'es-toolkit';
import { helpCenter } from '../data/help-center';
import type { CategoryMap } from './views';

/** By topic, in their order. Whoever has them already hands them on. */
export const categoriesOf = async (known?: CategoryMap): Promise<CategoryMap> =>
  known ?? keyBy(await helpCenter.categories(), ({ id }) => id);
