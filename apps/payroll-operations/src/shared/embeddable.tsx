import { isQuiet } from '@vandrel/framework/errors';
import type { ComponentLifecycle } from '@vandrel/framework/manifests';
import { remover } from '@vandrel/framework/remover';
import { type CustomDashboard, CustomDashboardContext } from '@vandrel/framework/tile';
import { type ComponentType, useState } from 'react';

/** Wraps a tile for pages that embed it. The tile loads when its host loads. */
export const embeddable = (Tile: ComponentType) =>
  function EmbeddedTile({ lifecycle }: { lifecycle: ComponentLifecycle }) {
    const [host] = useState<CustomDashboard>(() => ({
      isCustomDashboard: false,
      attachTileController(_card, { canDisplay, load }) {
        lifecycle.load = async () => {
          try {
            const isShown = canDisplay ? await canDisplay() : true;
            if (isShown) await load();
          } catch (error) {
            // The tile has nothing to show here.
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
