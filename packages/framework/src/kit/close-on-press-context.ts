import { createContext } from 'react';

/** Closes the flyout or submenu around a button after the button was clicked. */
export const CloseOnPressContext = createContext<(() => void) | undefined>(undefined);
