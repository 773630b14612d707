import { DrawerManager, type OpenDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';

/**
 * Returns the drawer of a controller, or undefined if it is closed or has another drawer above it.
 */
export function drawerIfOnTop(controller: object): OpenDrawer | undefined {
  const drawers = inject(DrawerManager);
  const place = drawers.drawerOf(controller);
  return place && drawers.stacks[place.target].at(-1) === place ? place : undefined;
}
