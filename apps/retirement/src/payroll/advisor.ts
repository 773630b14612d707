import { useController } from '@vandrel/framework/controller';
import { loadOnce } from '@vandrel/framework/load';
import { plansAt } from '../shared/client';

/** Who acts for the plan as its advisor only looks. Until that is known, everybody does: call it in an `observer`. */
export function useIsAdvisor(): boolean {
  const { load } = useController(() => loadOnce((company) => plansAt({ company })));
  return load.value ? load.value.isAdvisor === true : true;
}
