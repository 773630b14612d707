import { inject } from '../injector/injector';
import { pageVariables } from '../page/page';

/**
 * Knows whether the user is a client or one of the firm's staff. No other code should decide this.
 * Without the information, the user counts as a client.
 */
export class RuntimeConfigService {
  static readonly registeredName = 'RuntimeConfigService';
  isInternalUser() {
    return pageVariables.jspVars.isExternalUser === false;
  }
  isExternalUser() {
    return !this.isInternalUser();
  }
}

/** Returns whether the user is one of the firm's staff, who help its clients. */
export const isStaff = (): boolean => inject(RuntimeConfigService).isInternalUser();
