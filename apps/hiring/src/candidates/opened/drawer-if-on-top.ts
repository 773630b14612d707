import { DrawerManager, type OpenDrawer } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';

/** The drawer of a controller; none once the user has gone on from it. */
export function drawerIfOnTop(controller: object): OpenDrawer | undefined {
  const drawers = inject(DrawerManager);
  const place = drawers.drawerOf(controller);
  return place && drawers.stacks[place.target].at(-1) === place ? place : undefined;
}
