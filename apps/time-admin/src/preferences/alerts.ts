import { typedFigure } from '@vandrel/framework/money';
import { type AlertName, alertRanges, alertTypes } from '@vandrel/time/codes';
import type { EmployeeAlert } from '@vandrel/time/letters';
import { round } from 'es-toolkit';

export interface AlertSettings {
  /** Shows the alert on the message board within the portal. */
  browser: boolean;
  push: boolean;
  text: boolean;
  email: boolean;
  isSubscribed: boolean;
  /** The hours as the user typed them. */
  hours: string;
  rangeType: number;
}
export const channels = [
  'browser',
  'push',
  'text',
  'email',
] as const satisfies readonly (keyof AlertSettings)[];

export const alertNames = Object.keys(alertTypes) as AlertName[];

/** The settings by the id of the alert's type. */
export type AlertSettingsByType = Readonly<Record<number, AlertSettings>>;

/** How many of the service's units make an hour, for this type of alert. */
const unitsPerHour = (id: number) =>
  Object.values(alertTypes).find((type) => type.id === id)?.hours ?? 1;

const notSubscribed: AlertSettings = {
  browser: false,
  push: false,
  text: false,
  email: false,
  isSubscribed: false,
  hours: '',
  rangeType: alertRanges.DAY,
};

/**
 * Returns settings for all types of alerts, also for those that the user hasn't set yet. Types that
 * this page doesn't know are included too, so that they are saved unchanged.
 */
export function alertsIn(stored: readonly EmployeeAlert[]): AlertSettingsByType {
  const alerts: Record<number, AlertSettings> = {};
  for (const name of alertNames) alerts[alertTypes[name].id] = notSubscribed;
  for (const alert of stored) alerts[alert.EmployeeAlertType] = settingsOf(alert);
  return alerts;
}

const settingsOf = (alert: EmployeeAlert): AlertSettings => ({
  browser: alert.IsMessageBoardEnabled,
  push: alert.IsMobilePushEnabled,
  text: alert.IsTextEnabled,
  email: alert.IsEmailEnabled,
  isSubscribed: alert.IsSubscribed,
  hours: alert.Parameter1 ? hoursText(alert.Parameter1, alert.EmployeeAlertType) : '',
  rangeType: alert.Parameter2 ?? 0,
});

/** Four decimal places are enough to get exactly the same number when it is saved. */
const hoursText = (units: number, id: number) => `${round(units / unitsPerHour(id), 4)}`;

/** Returns the hours in the unit that the service stores, or `undefined` if they aren't valid. */
export function storedHours(id: number, typed: string): number | undefined {
  const stored = Number(typedFigure(typed)) * unitsPerHour(id);
  return stored > 0 ? Math.round(stored) : undefined;
}

export const storedAlerts = (alerts: AlertSettingsByType): EmployeeAlert[] =>
  Object.entries(alerts).map(([id, { hours, rangeType, ...flags }]) => ({
    EmployeeAlertType: Number(id),
    IsMessageBoardEnabled: flags.browser,
    IsMobilePushEnabled: flags.push,
    IsTextEnabled: flags.text,
    IsEmailEnabled: flags.email,
    IsSubscribed: flags.isSubscribed,
    Parameter1: storedHours(Number(id), hours) ?? 0,
    Parameter2: rangeType,
  }));

/** True if the user wants this alert but hasn't chosen how to get it. */
export const lacksChannel = (alert: AlertSettings): boolean =>
  alert.isSubscribed && !channels.some((channel) => alert[channel]);
