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

const perHour = (id: number) =>
  Object.values(alertTypes).find((type) => type.id === id)?.hours ?? 1;

const none: AlertSettings = {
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
export const alertsIn = (stored: readonly EmployeeAlert[]): AlertSettingsByType => ({
  ...Object.fromEntries(alertNames.map((name) => [alertTypes[name].id, none])),
  ...Object.fromEntries(
    stored.map(
      ({ EmployeeAlertType: id, Parameter1, Parameter2, ...flags }): [number, AlertSettings] => [
        id,
        {
          browser: flags.IsMessageBoardEnabled,
          push: flags.IsMobilePushEnabled,
          text: flags.IsTextEnabled,
          email: flags.IsEmailEnabled,
          isSubscribed: flags.IsSubscribed,
          // Four decimal places are enough to get exactly the same number when it is saved.
          hours: Parameter1 ? `${round(Parameter1 / perHour(id), 4)}` : '',
          rangeType: Parameter2 ?? 0,
        },
      ],
    ),
  ),
});

/** Returns the hours in the unit that the service stores, or `undefined` if they aren't valid. */
export function storedHours(id: number, typed: string): number | undefined {
  const stored = Number(typedFigure(typed)) * perHour(id);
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
