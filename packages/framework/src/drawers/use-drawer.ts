import { createContext, useContext } from 'react';
import type { OpenDrawer } from './open-drawer';

/** Set by the area around each drawer. */
export const OpenDrawerContext = createContext<OpenDrawer | undefined>(undefined);

/** The drawer that a view stands in, if any: its id, its target, its context. */
export const useDrawer = (): OpenDrawer | undefined => useContext(OpenDrawerContext);
