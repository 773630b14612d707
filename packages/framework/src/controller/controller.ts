import { useContext, useLayoutEffect, useState } from 'react';
import { type Place, PlaceContext } from '../place/place';

/**
 * Returns the controller of a view, which exists as long as the view. React may create a controller
 * and discard it, so its constructor must not have side effects. `connect` is called when the view
 * is on the page. It returns one function, or an array of functions, to undo what it has done.
 *
 *     connect() { return [this.service.onChange(this.load), this.loads.end]; }
 *
 * `connect` gets the place of the view, and is called again if the place changes:
 *
 *     connect({ id }: Place) { return inject(SubappManager).registerSubapp(this, { id, load: this.load }); }
 */
export function useController<C extends object & { connect?(place: Place): unknown }>(
  create: () => C,
): C {
  const [controller] = useState(create);
  const place = useContext(PlaceContext);
  useLayoutEffect(() => {
    // A controller that requires a place always has one. Others, such as those of the page header,
    // may have none.
    const ends = [controller.connect?.(place!)].flat();
    return () => {
      for (const end of ends) if (typeof end === 'function') end();
    };
  }, [controller, place]);
  return controller;
}
