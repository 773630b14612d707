import { useController } from '@vandrel/framework/controller';
import { loadOnce } from '@vandrel/framework/load';
import { loadPlans } from '../shared/client';

/**
 * True if the user is the plan's advisor, who can only read. It is also true until that is known.
 * Call it in an `observer`.
 */
export function useIsAdvisor(): boolean {
  const { load } = useController(() => loadOnce((company) => loadPlans({ company })));
  return load.value ? load.value.isAdvisor === true : true;
}
