import { isQuiet } from '@vandrel/framework/errors';
import type { ComponentLifecycle } from '@vandrel/framework/manifests';
import { remover } from '@vandrel/framework/remover';
import { type CustomDashboard, CustomDashboardContext } from '@vandrel/framework/tile';
import { type ComponentType, useState } from 'react';

/** A tile by itself, for pages that embed it: it loads when its host does. */
export const embeddable = (Tile: ComponentType) =>
  function EmbeddedTile({ lifecycle }: { lifecycle: ComponentLifecycle }) {
    const [host] = useState<CustomDashboard>(() => ({
      isCustomDashboard: false,
      attachTileController(_card, { canDisplay, load }) {
        lifecycle.load = async () => {
          try {
            if (!canDisplay || (await canDisplay())) await load();
          } catch (error) {
            // It has nothing to show here.
            if (!isQuiet(error)) throw error;
          }
        };
        return remover(() => undefined);
      },
    }));
    return (
      <CustomDashboardContext value={host}>
        <Tile />
      </CustomDashboardContext>
    );
  };
