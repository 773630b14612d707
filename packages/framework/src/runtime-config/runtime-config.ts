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
