import { inject } from '../injector/injector';
import { pageVariables } from '../page/page';

/** Staff or client user: the one place that judges it. Absent means external. */
export class RuntimeConfigService {
  static readonly registeredName = 'RuntimeConfigService';
  isInternalUser() {
    return pageVariables.jspVars.isExternalUser === false;
  }
  isExternalUser() {
    return !this.isInternalUser();
  }
}

/** Whether the user is one of the firm's staff, who help its clients. */
export const isStaff = (): boolean => inject(RuntimeConfigService).isInternalUser();
