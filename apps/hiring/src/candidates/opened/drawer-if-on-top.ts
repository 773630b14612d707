import { DrawerManager, type OpenDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';

/**
 * Returns the drawer of a controller, or undefined if it is closed or has another drawer above it.
 */
export function drawerIfOnTop(controller: object): OpenDrawer | undefined {
  const drawers = inject(DrawerManager);
  const drawer = drawers.drawerOf(controller);
  if (!drawer) return undefined;
  const top = drawers.stacks[drawer.target].at(-1);
  return drawer === top ? drawer : undefined;
}
