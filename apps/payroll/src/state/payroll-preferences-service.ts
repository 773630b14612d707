import { inject } from '@vandrel/framework/injector';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { firstValueFrom, map, type Observable } from 'rxjs';
import { PayrollApplicationConstants } from '../constants';
import { type DisplayOptionId, displayOptions } from '../model/payee-order';
import type { PayrollPreferences } from './payroll-state';

const { PRIMARY_LINE_ITEM, SECONDARY_LINE_ITEM, TERTIARY_LINE_ITEM, SORT_ORDER } = PayrollApplicationConstants;

/** How a user likes to enter the payrolls of a company: one record for each, which the server keeps. */
export class PayrollPreferencesService {
  static readonly registeredName = 'payrollPreferencesService';
  private lastChange: Promise<void> = Promise.resolve();
  constructor(private readonly preferences = inject(UserPreferencesService)) {}

  getPayrollPreferences(clientId: string, defaults: PayrollPreferences = {}): Observable<PayrollPreferences> {
    return this.preferences.get<PayrollPreferences>(keyOf(clientId), {}).pipe(map((stored) => ({ ...defaults, ...stored })));
  }
  setPayrollPreferences(clientId: string, changes: PayrollPreferences): Promise<void> {
    // One after the other, since each is made of what the one before has left.
    this.lastChange = this.lastChange.then(async () => {
      const stored = await firstValueFrom(this.getPayrollPreferences(clientId));
      await this.preferences.set(keyOf(clientId), { ...stored, ...changes });
    });
    return this.lastChange;
  }
  setMinutesPreference(clientId: string, minutesPreference: boolean): Promise<void> {
    return this.setPayrollPreferences(clientId, { minutesPreference });
  }

  getPrimaryLineItem(clientId: string): Observable<DisplayOptionId> {
    return this.displayOption(clientId, PRIMARY_LINE_ITEM, displayOptions.LASTFIRSTMIDDLE.id);
  }
  getSecondaryLineItem(clientId: string): Observable<DisplayOptionId> {
    return this.displayOption(clientId, SECONDARY_LINE_ITEM, displayOptions.ID.id);
  }
  getTertiaryLineItem(clientId: string): Observable<DisplayOptionId> {
    return this.displayOption(clientId, TERTIARY_LINE_ITEM, displayOptions.NONE.id);
  }
  getSortOrder(clientId: string): Observable<DisplayOptionId> {
    return this.displayOption(clientId, SORT_ORDER, displayOptions.LASTFIRSTMIDDLE.id);
  }

  private displayOption(clientId: string, name: keyof PayrollPreferences, fallback: DisplayOptionId): Observable<DisplayOptionId> {
    return this.getPayrollPreferences(clientId).pipe(map((stored) => (stored[name] as DisplayOptionId | undefined) ?? fallback));
  }
}

const keyOf = (clientId: string) => `apps.payroll.${clientId}.preferences`;
