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

/** The places of drawers and the list panel: on the page from the first that is asked for, so that they also leave in their own time. */
export const OverlayAreas = observer(function OverlayAreas() {
  const isOpen = inject(DrawerManager).isOpen || inject(ListPanelManager).panel !== undefined;
  const [areas, setAreas] = useState<{ View: ComponentType }>();
  useEffect(() => {
    if (isOpen && !areas) loadAreas().then((View) => setAreas({ View }), giveUp);
  }, [isOpen, areas]);
  return areas && <areas.View />;
});

/** What was asked for has nowhere to show. The next one that is asked for is another try. */
async function giveUp(error: unknown) {
  Tracker.errors.log(error);
  await Promise.allSettled([inject(DrawerManager).navigateCheckAndCloseAll(), inject(ListPanelManager).closeListPanel()]);
  await showFetchFailure(error);
}
