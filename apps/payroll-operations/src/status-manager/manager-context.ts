import { createContext, useContext } from 'react';
import type { StatusManager } from './manager';

export const ManagerContext = createContext<StatusManager | undefined>(undefined);
export const useManager = (): StatusManager => useContext(ManagerContext)!;
