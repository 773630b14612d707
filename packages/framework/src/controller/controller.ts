import { useLayoutEffect, useState } from 'react';

/**
 * The controller of a view, for as long as the view lives. React may make one and throw it away, so a constructor touches
 * nothing outside: `connect` does, once the view is in the page, and what it returns undoes it, one function or a list.
 *
 *     connect() { return [this.service.onChange(this.load), this.loads.end]; }
 */
export function useController<C extends object & { connect?(): unknown }>(create: () => C): C {
  const [controller] = useState(create);
  useLayoutEffect(() => {
    const ends = [controller.connect?.()].flat();
    return () => {
      for (const end of ends) if (typeof end === 'function') end();
    };
  }, [controller]);
  return controller;
}
