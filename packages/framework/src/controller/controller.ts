import { useLayoutEffect, useState } from 'react';

/**
 * The controller of a view, for as long as the view lives. React may make one and throw it away, so a constructor touches
 * nothing outside: `connect` does, once the view is in the page, and what it returns undoes it.
 */
export function useController<C extends object & { connect?(): unknown }>(create: () => C): C {
  const [controller] = useState(create);
  useLayoutEffect(() => {
    const end = controller.connect?.();
    return typeof end === 'function' ? () => void end() : undefined;
  }, [controller]);
  return controller;
}
