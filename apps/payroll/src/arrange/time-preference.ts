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

/** Tells whether time is entered as hours and minutes. Some companies set this for all users. */
export class ClientPreferencesService {
  static readonly registeredName = 'clientPreferencesService';
  private readonly state = inject(PayrollState);
  private readonly time = inject(PayrollTimeFormatterService);
  private readonly preferences = inject(PayrollPreferencesService);
  /** Companies whose setting replaced the user's own. The user is told only once. */
  private readonly informedFor = new Set<string>();

  /** Returns null if the company leaves the time format to its users. */
  async getClientTimePref({ clientId }: { clientId: string }): Promise<ClientPreferences | null> {
    return (await payrollService.clientPreferences({ clientId })) || null;
  }

  /**
   * Saves the company's time format if it has none yet. The first user who opens a spreadsheet sets
   * it.
   */
  async createClientTimePreference(): Promise<void> {
    const { clientId } = this.state.key;
    if (!this.isOffered) return;
    const companyPreferences = await this.getClientTimePref({ clientId });
    if (companyPreferences) return;
    await payrollService.createClientPreferences(
      { clientId },
      { minutesPreference: this.time.getMinutesPref() },
    );
  }

  /**
   * Applies the company's time format. Call it before other payees or earnings are displayed,
   * because they all use it.
   */
  async reconcile(): Promise<void> {
    const { clientId } = this.state.key;
    if (!clientId || !this.isOffered) return;
    const throwFailureOf = (step: string) => (cause: unknown) => {
      throw new DataError(`FAILED - ${step} time preference. `, { cause });
    };
    const companyPreferences = await this.getClientTimePref({ clientId }).catch(
      throwFailureOf('Fetching client'),
    );
    const isInMinutes = companyPreferences?.minutesPreference;
    if (isInMinutes === undefined || isInMinutes === this.time.getMinutesPref()) return;
    // The user may have opened another company's payroll meanwhile.
    if (this.informedFor.has(clientId) || this.state.key.clientId !== clientId) return;
    this.informedFor.add(clientId);
    runInAction(() => this.time.setMinutesPref(isInMinutes));
    this.displayChangeInTimePrefDialog(isInMinutes);
    await this.preferences
      .setMinutesPreference(clientId, isInMinutes)
      .catch(throwFailureOf('Setting user'));
  }

  private get isOffered(): boolean {
    return isSwitchedOn('PAYROLL_MINUTES_ENTRY');
  }
  private displayChangeInTimePrefDialog(isInMinutes: boolean) {
    const text: Key = isInMinutes
      ? 'payroll.arrange.time.minutes'
      : 'payroll.arrange.time.decimals';
    const ok = { actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true };
    const message = new VandrelMessage(
      undefined,
      text,
      'INFORMATION',
      [ok],
      'payroll.arrange.time.header' satisfies Key,
    );
    void showMessage(message);
  }
}

export const reconcileTimePreference = (): Promise<void> =>
  inject(ClientPreferencesService).reconcile();
