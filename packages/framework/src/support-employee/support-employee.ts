import { isEqual } from 'es-toolkit';
import { type ClientSelectionItem, workingCompany } from '../global-state/global-state';
import { Listeners } from '../listeners/listeners';
import type { Remover } from '../remover/remover';

export interface SupportedEmployee {
  guid: string;
  userName: string;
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
