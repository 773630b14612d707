import { createContext, useContext } from 'react';
import type { OpenDrawer } from './open-drawer';

/** Contains the drawer around a view. `DrawerArea` sets it. */
export const OpenDrawerContext = createContext<OpenDrawer | undefined>(undefined);

/** Returns the drawer that contains this view, or undefined outside a drawer. */
export const useDrawer = (): OpenDrawer | undefined => useContext(OpenDrawerContext);
