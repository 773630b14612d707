import { createContext } from 'react';

/** Called before the user goes to another place of the portal: what covers the page on a phone makes room for it. */
export const BeforeLeaveContext = createContext<() => void>(() => undefined);
