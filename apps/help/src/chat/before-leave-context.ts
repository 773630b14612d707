import { createContext } from 'react';

/**
 * Called before the user goes to another place in the portal. On phones, the chat covers the page
 * and has to close.
 */
export const BeforeLeaveContext = createContext<() => void>(() => undefined);
