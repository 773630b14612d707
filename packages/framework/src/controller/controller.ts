import { useContext, useLayoutEffect, useState } from 'react';
import { type Place, PlaceContext } from '../place/place';

/**
 * The controller of a view, for as long as the view lives. React may make one and throw it away, so a constructor touches
 * nothing outside: `connect` does, once the view is in the page, and what it returns undoes it, one function or a list.
 *
 *     connect() { return [this.service.onChange(this.load), this.loads.end]; }
 *
 * It is told where the view stands, and connected anew when that becomes another place:
 *
 *     connect({ id }: Place) { return inject(SubappManager).registerSubapp(this, { id, load: this.load }); }
 */
export function useController<C extends object & { connect?(place: Place): unknown }>(create: () => C): C {
  const [controller] = useState(create);
  const place = useContext(PlaceContext);
  useLayoutEffect(() => {
    // A controller that asks for it stands in one; others, such as those of the frame, may stand in none.
    const ends = [controller.connect?.(place!)].flat();
    return () => {
      for (const end of ends) if (typeof end === 'function') end();
    };
  }, [controller, place]);
  return controller;
}
