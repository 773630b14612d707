import { isEqual } from 'es-toolkit';
import { useSyncExternalStore } from 'react';
import { type ClientSelectionItem, workingCompany } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import type { Remover } from '../remover/remover';

export interface SupportedEmployee {
  guid: string;
  userName: string;
  /** As people call them. */
  name?: string;
}

/** The employee in whose place the firm's staff see and do things. In another company nobody is selected. */
export class SupportEmployeeSelectionService {
  static readonly registeredName = 'SupportEmployeeSelectionService';
  private selected: { employee: SupportedEmployee; caid: string | undefined } | undefined;
  private readonly listeners = new Listeners<() => void>();

  getSelectedEmployee(company: ClientSelectionItem | undefined = workingCompany()): SupportedEmployee | undefined {
    return this.selected?.caid === company?.caid ? this.selected?.employee : undefined;
  }
  setSelectedEmployee(employee?: SupportedEmployee, company: ClientSelectionItem | undefined = workingCompany()): void {
    const selected = employee && { employee, caid: company?.caid };
    if (isEqual(selected, this.selected)) return;
    this.selected = selected;
    for (const changed of this.listeners) changed();
  }
  /** Calls back after each choice. */
  subscribe(changed: () => void): Remover {
    return this.listeners.add(changed);
  }
}

/** For a screen that shows them: it is drawn anew after each choice. */
export function useSupportedEmployee(company: ClientSelectionItem | undefined): SupportedEmployee | undefined {
  const support = inject(SupportEmployeeSelectionService);
  return useSyncExternalStore(
    (changed) => support.subscribe(changed),
    () => support.getSelectedEmployee(company),
  );
}
