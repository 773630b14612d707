import { type DrawerContext, type DrawerId, DrawerManager } from '@vandrel/framework/drawers';
import { isQuiet } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';

/** Opens a drawer and resolves to its result. Undefined if the user closes it without an answer. */
export function askInDrawer<const I extends DrawerId>(
  id: I,
  context: DrawerContext<I>,
): Promise<any> {
  const drawers = inject(DrawerManager);
  return new Promise((resolve, reject) => {
    const closed = drawers.onDrawerClosed(id, ({ payload }) => {
      closed();
      resolve(payload.outgoingDrawerContext);
    });
    drawers.openDrawer(id, 'appDrawer', context).catch((reason) => {
      closed();
      // The user has stayed in another drawer because of unsaved changes.
      if (isQuiet(reason)) resolve(undefined);
      else reject(reason);
    });
  });
}
