import { type DrawerContext, type DrawerId, DrawerManager } from '@vandrel/framework/drawers';
import { isQuiet } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';

/** What a drawer hands back; nothing when it is left without an answer, whichever way. */
export function askInDrawer<const I extends DrawerId>(id: I, context: DrawerContext<I>): Promise<any> {
  const drawers = inject(DrawerManager);
  return new Promise((resolve, reject) => {
    const closed = drawers.onDrawerClosed(id, ({ payload }) => {
      closed();
      resolve(payload.outgoingDrawerContext);
    });
    drawers.openDrawer(id, 'appDrawer', context).catch((reason) => {
      closed();
      // Somebody stays with unsaved work in another drawer.
      if (isQuiet(reason)) resolve(undefined);
      else reject(reason);
    });
  });
}
