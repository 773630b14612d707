import { createContext, useContext } from 'react';
import type { StatusManager } from './status-manager';

export const StatusManagerContext = createContext<StatusManager | undefined>(undefined);
export const useStatusManager = (): StatusManager => useContext(StatusManagerContext)!;
