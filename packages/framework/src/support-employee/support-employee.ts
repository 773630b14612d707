import { isEqual } from 'es-toolkit';
import { useSyncExternalStore } from 'react';
import { type ClientSelectionItem, GlobalStateService, workingCompany } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import type { Place } from '../place/place';
import type { Remover } from '../remover/remover';

export interface SupportedEmployee {
  guid: string;
  userName: string;
  /** As people call them. */
  name?: string;
}

const applicationNow = () => inject(GlobalStateService).getComingState().app?.id;

/** The employee in whose place the firm's staff see and do things. In another company or application they do so in their own. */
export class SupportEmployeeSelectionService {
  static readonly registeredName = 'SupportEmployeeSelectionService';
  private selected: { employee: SupportedEmployee; caid: string | undefined; app: string | undefined } | undefined;
  private readonly listeners = new Listeners<() => void>();

  getSelectedEmployee(
    company: ClientSelectionItem | undefined = workingCompany(),
    application = applicationNow(),
  ): SupportedEmployee | undefined {
    const { employee, caid, app } = this.selected ?? {};
    return caid === company?.caid && app === application ? employee : undefined;
  }
  setSelectedEmployee(employee?: SupportedEmployee, company: ClientSelectionItem | undefined = workingCompany()): void {
    const selected = employee && { employee, caid: company?.caid, app: applicationNow() };
    if (isEqual(selected, this.selected)) return;
    this.selected = selected;
    for (const changed of this.listeners) changed();
  }
  /** Calls back after each choice. */
  subscribe(changed: () => void): Remover {
    return this.listeners.add(changed);
  }
}

/** For a screen that shows them: it is drawn anew after each choice, and keeps them while another application opens. */
export function useSupportedEmployee({ id, company }: Place): SupportedEmployee | undefined {
  const support = inject(SupportEmployeeSelectionService);
  return useSyncExternalStore(
    (changed) => support.subscribe(changed),
    () => support.getSelectedEmployee(company, id),
  );
}
