import { DataError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { isSwitchedOn } from '@vandrel/framework/switches';
import type { ClientPreferences } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { runInAction } from 'mobx';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { PayrollPreferencesService } from '../state/payroll-preferences-service';
import { PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

/** Whether hours are entered as hours and minutes. Some companies settle that for everybody. */
export class ClientPreferencesService {
  static readonly registeredName = 'clientPreferencesService';
  private readonly state = inject(PayrollState);
  private readonly time = inject(PayrollTimeFormatterService);
  private readonly preferences = inject(PayrollPreferencesService);
  /** Companies whose way has taken the place of the user's own: told once. */
  private readonly told = new Set<string>();

  /** Nothing where everybody does as they like. */
  async getClientTimePref({ clientId }: { clientId: string }): Promise<ClientPreferences | null> {
    return (await payrollService.clientPreferences({ clientId })) || null;
  }

  /** An empty answer stands for a company that has not settled it yet: whoever is the first to open a spreadsheet does so. */
  async createClientTimePreference(): Promise<void> {
    const { clientId } = this.state.key;
    if (!this.isOffered || (await this.getClientTimePref({ clientId }))) return;
    await payrollService.createClientPreferences({ clientId }, { minutesPreference: this.time.getMinutesPref() });
  }

  /** Before another choice of payees or earnings shows: they all show time in the company's way. */
  async reconcile(): Promise<void> {
    const { clientId } = this.state.key;
    if (!clientId || !this.isOffered) return;
    const failed = (what: string) => (cause: unknown) => {
      throw new DataError(`FAILED - ${what} time preference. `, { cause });
    };
    const ofCompany = await this.getClientTimePref({ clientId }).catch(failed('Fetching client'));
    const isInMinutes = ofCompany?.minutesPreference;
    if (isInMinutes === undefined || isInMinutes === this.time.getMinutesPref() || this.told.has(clientId)) return;
    if (this.state.key.clientId !== clientId) return;
    this.told.add(clientId);
    runInAction(() => this.time.setMinutesPref(isInMinutes));
    this.displayChangeInTimePrefDialog(isInMinutes);
    await this.preferences.setMinutesPreference(clientId, isInMinutes).catch(failed('Setting user'));
  }

  private get isOffered(): boolean {
    return isSwitchedOn('PAYROLL_MINUTES_ENTRY');
  }
  private displayChangeInTimePrefDialog(isInMinutes: boolean) {
    const text: Key = isInMinutes ? 'payroll.arrange.time.minutes' : 'payroll.arrange.time.decimals';
    const ok = { actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true };
    const message = new VandrelMessage(undefined, text, 'INFORMATION', [ok], 'payroll.arrange.time.header' satisfies Key);
    void showMessage(message);
  }
}

export const reconcileTimePreference = (): Promise<void> => inject(ClientPreferencesService).reconcile();
