import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { ListPanelManager } from '@vandrel/framework/panels';
import { observer } from 'mobx-react-lite';
import { lazy, Suspense, useState } from 'react';

const DrawerArea = lazy(() => import('@vandrel/framework/kit/drawer-area').then(({ DrawerArea }) => ({ default: DrawerArea })));
const ListPanelArea = lazy(() =>
  import('@vandrel/framework/kit/list-panel-area').then(({ ListPanelArea }) => ({ default: ListPanelArea })),
);

/** The places of drawers and the list panel: on the page from the first that is asked for, so that they also leave in their own time. */
export const OverlayAreas = observer(function OverlayAreas() {
  const isOpen = inject(DrawerManager).isOpen || inject(ListPanelManager).panel !== undefined;
  const [isNeeded, setIsNeeded] = useState(false);
  if (isOpen && !isNeeded) setIsNeeded(true);
  return (
    isNeeded && (
      <Suspense>
        <ListPanelArea />
        <DrawerArea />
      </Suspense>
    )
  );
});
