import { inject } from '@vandrel/framework/injector';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import type { PayTypeGroup } from '@vandrel/payroll/records';
import { map, type Observable } from 'rxjs';
import { PayrollApplicationConstants } from '../constants';
import { type DisplayOptionId, displayOptions } from '../model/payee-order';
import type { PayrollPreferences } from './payroll-state';

const { PRIMARY_LINE_ITEM, SECONDARY_LINE_ITEM, TERTIARY_LINE_ITEM, SORT_ORDER } =
  PayrollApplicationConstants;

type DisplaySetting = 'primary' | 'secondary' | 'tertiary' | 'sortOrder';

/** Returns what the lines of a payee's row show, and how lists are sorted. */
export function displayOptionsOf(
  preferences: PayrollPreferences,
): Record<DisplaySetting, DisplayOptionId> {
  const { LASTFIRSTMIDDLE, ID, NONE } = displayOptions;
  const options = {
    primary: preferences[PRIMARY_LINE_ITEM] ?? LASTFIRSTMIDDLE.id,
    secondary: preferences[SECONDARY_LINE_ITEM] ?? ID.id,
    tertiary: preferences[TERTIARY_LINE_ITEM] ?? NONE.id,
    sortOrder: preferences[SORT_ORDER] ?? LASTFIRSTMIDDLE.id,
  };
  return options as Record<DisplaySetting, DisplayOptionId>;
}

/**
 * Returns the key under which a default earnings layout is stored. It depends on the view, the pay
 * frequency and, in the grouped view, the group.
 */
export const defaultLayoutKey = (
  frequencyName: string | undefined,
  gridLayout: string,
  group?: PayTypeGroup,
) => JSON.stringify([gridLayout, frequencyName ?? null, group ?? null]);

export const getLayoutDefaultByFreq = (
  frequencyName: string | undefined,
  gridLayout: string,
  { default_layouts }: PayrollPreferences,
  group?: PayTypeGroup,
): string | undefined => default_layouts?.[defaultLayoutKey(frequencyName, gridLayout, group)];

/** The user's preferences for payroll. The server stores one record for each company. */
export class PayrollPreferencesService {
  static readonly registeredName = 'payrollPreferencesService';
  private readonly preferences = inject(UserPreferencesService);

  getPayrollPreferences(
    clientId: string,
    defaults: PayrollPreferences = {},
  ): Observable<PayrollPreferences> {
    return this.preferences
      .get<PayrollPreferences>(keyOf(clientId), {})
      .pipe(map((stored) => ({ ...defaults, ...stored })));
  }
  /** Saves preferences. If that fails, it rejects and nothing changes. */
  setPayrollPreferences(clientId: string, changes: PayrollPreferences): Promise<void> {
    return this.preferences.merge(keyOf(clientId), changes);
  }
  setMinutesPreference(clientId: string, minutesPreference: boolean): Promise<void> {
    return this.setPayrollPreferences(clientId, { minutesPreference });
  }

  getPrimaryLineItem(clientId: string): Observable<DisplayOptionId> {
    return this.displayOption(clientId, 'primary');
  }
  getSecondaryLineItem(clientId: string): Observable<DisplayOptionId> {
    return this.displayOption(clientId, 'secondary');
  }
  getTertiaryLineItem(clientId: string): Observable<DisplayOptionId> {
    return this.displayOption(clientId, 'tertiary');
  }
  getSortOrder(clientId: string): Observable<DisplayOptionId> {
    return this.displayOption(clientId, 'sortOrder');
  }

  private displayOption(clientId: string, setting: DisplaySetting): Observable<DisplayOptionId> {
    return this.getPayrollPreferences(clientId).pipe(
      map((stored) => displayOptionsOf(stored)[setting]),
    );
  }
}

const keyOf = (clientId: string) => `apps.payroll.${clientId}.preferences`;
