import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { ListPanelManager } from '@vandrel/framework/panels';
import { Tracker } from '@vandrel/framework/tracking';
import { observer } from 'mobx-react-lite';
import { type ComponentType, useEffect, useState } from 'react';
import { showFetchFailure } from '../session/new-release';

async function loadAreas(): Promise<ComponentType> {
  const [{ ListPanelArea }, { DrawerArea }] = await Promise.all([
    import('@vandrel/framework/kit/list-panel-area'),
    import('@vandrel/framework/kit/drawer-area'),
  ]);
  return () => (
    <>
      <ListPanelArea />
      <DrawerArea />
    </>
  );
}

/**
 * The areas for drawers and the list panel. They are added with the first drawer or panel, and then
 * stay, so that closing can be animated.
 */
export const OverlayAreas = observer(function OverlayAreas() {
  const isOpen = inject(DrawerManager).isOpen || inject(ListPanelManager).panel !== undefined;
  const [areas, setAreas] = useState<{ View: ComponentType }>();
  useEffect(() => {
    if (isOpen && !areas) loadAreas().then((View) => setAreas({ View }), closeOverlays);
  }, [isOpen, areas]);
  return areas && <areas.View />;
});

/** Closes the drawer or panel if its code couldn't be loaded. The next one tries again. */
async function closeOverlays(error: unknown) {
  Tracker.errors.log(error);
  await Promise.allSettled([
    inject(DrawerManager).navigateCheckAndCloseAll(),
    inject(ListPanelManager).closeListPanel(),
  ]);
  await showFetchFailure(error);
}
