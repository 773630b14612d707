import { useController } from '@vandrel/framework/controller';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { plansAt } from '../shared/client';

/** Who acts for the plan as its advisor only looks. Until that is known, everybody does: call it in an `observer`. */
export function useIsAdvisor(): boolean {
  const { load } = useController(() => {
    const load = new Load(plansAt);
    const connect = (place: Place) => {
      void load.run(place);
      return load.end;
    };
    return { load, connect };
  });
  return load.value ? load.value.isAdvisor === true : true;
}
