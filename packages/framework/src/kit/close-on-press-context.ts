import { createContext } from 'react';

/** Ends what a button stands in once it has been pressed: a flyout, or a submenu of one. */
export const CloseOnPressContext = createContext<(() => void) | undefined>(undefined);
