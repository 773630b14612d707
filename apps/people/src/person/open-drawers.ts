import { type DrawerContext, type DrawerId, DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';

/** Over the drawer that is open, which stays as it is. */
export function openHere<const I extends DrawerId>(id: I, context: DrawerContext<I>): void {
  const drawers = inject(DrawerManager);
  void drawers.pushDrawer(id, drawers.getCurrentDrawerDirectiveId() ?? 'appDrawer', { incomingDrawerContext: context });
}
