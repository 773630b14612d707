import { type DrawerContext, type DrawerId, DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';

/** Over the drawer that is open, which stays as it is. */
export function openDrawer<const I extends DrawerId>(id: I, context: DrawerContext<I>): void {
  const drawers = inject(DrawerManager);
  const target = drawers.getCurrentDrawerDirectiveId() ?? 'listPanelDrawer';
  void drawers.pushDrawer(id, target, { incomingDrawerContext: context });
}
