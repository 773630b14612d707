import { isEqual } from 'es-toolkit';
import { useSyncExternalStore } from 'react';
import {
  type ClientSelectionItem,
  GlobalStateService,
  workingCompany,
} from '../global-state/global-state';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import type { Place } from '../place/place';
import type { Remover } from '../remover/remover';

export interface SupportedEmployee {
  guid: string;
  userName: string;
  /** The name that colleagues use, unlike `userName`. */
  name?: string;
}

const applicationNow = () => inject(GlobalStateService).getComingState().app?.id;

/**
 * The employee as whom one of the firm's staff uses the portal. This only applies to the company
 * and the application in which the employee was selected.
 */
export class SupportEmployeeSelectionService {
  static readonly registeredName = 'SupportEmployeeSelectionService';
  private selected:
    | { employee: SupportedEmployee; caid: string | undefined; app: string | undefined }
    | undefined;
  private readonly listeners = new Listeners<() => void>();

  getSelectedEmployee(
    company: ClientSelectionItem | undefined = workingCompany(),
    application = applicationNow(),
  ): SupportedEmployee | undefined {
    const { employee, caid, app } = this.selected ?? {};
    return caid === company?.caid && app === application ? employee : undefined;
  }
  setSelectedEmployee(
    employee?: SupportedEmployee,
    company: ClientSelectionItem | undefined = workingCompany(),
  ): void {
    const selected = employee && { employee, caid: company?.caid, app: applicationNow() };
    if (isEqual(selected, this.selected)) return;
    this.selected = selected;
    for (const changed of this.listeners) changed();
  }
  subscribe(changed: () => void): Remover {
    return this.listeners.add(changed);
  }
}

/**
 * Returns the selected employee, and renders the component again after each selection. While
 * another application opens, the current screen keeps its employee.
 */
export function useSupportedEmployee({ id, company }: Place): SupportedEmployee | undefined {
  const support = inject(SupportEmployeeSelectionService);
  return useSyncExternalStore(
    (changed) => support.subscribe(changed),
    () => support.getSelectedEmployee(company, id),
  );
}
