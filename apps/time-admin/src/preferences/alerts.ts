import { typedFigure } from '@vandrel/framework/money';
import { type AlertName, alertRanges, alertTypes } from '@vandrel/time/codes';
import type { EmployeeAlert } from '@vandrel/time/letters';
import { round } from 'es-toolkit';

export interface AlertSettings {
  /** On the in-app message board. */
  browser: boolean;
  push: boolean;
  text: boolean;
  email: boolean;
  isSubscribed: boolean;
  /** As typed. */
  hours: string;
  rangeType: number;
}
export const channels = ['browser', 'push', 'text', 'email'] as const satisfies readonly (keyof AlertSettings)[];

export const alertNames = Object.keys(alertTypes) as AlertName[];

/** By the ids of their types. */
export type AlertSettingsByType = Readonly<Record<number, AlertSettings>>;

const perHour = (id: number) => Object.values(alertTypes).find((type) => type.id === id)?.hours ?? 1;

const none: AlertSettings = {
  browser: false,
  push: false,
  text: false,
  email: false,
  isSubscribed: false,
  hours: '',
  rangeType: alertRanges.DAY,
};

/** Of every type, also where nobody has chosen anything yet. Those that only the service knows go back to it as they were. */
export const alertsIn = (stored: readonly EmployeeAlert[]): AlertSettingsByType => ({
  ...Object.fromEntries(alertNames.map((name) => [alertTypes[name].id, none])),
  ...Object.fromEntries(
    stored.map(({ EmployeeAlertType: id, Parameter1, Parameter2, ...flags }): [number, AlertSettings] => [
      id,
      {
        browser: flags.IsMessageBoardEnabled,
        push: flags.IsMobilePushEnabled,
        text: flags.IsTextEnabled,
        email: flags.IsEmailEnabled,
        isSubscribed: flags.IsSubscribed,
        // So many places lead back to the same second.
        hours: Parameter1 ? `${round(Parameter1 / perHour(id), 4)}` : '',
        rangeType: Parameter2 ?? 0,
      },
    ]),
  ),
});

/** None where it is no length of time that can be stored. */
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

/** Whoever wants to hear of something has to say how. */
export const lacksChannel = (alert: AlertSettings): boolean => alert.isSubscribed && !channels.some((channel) => alert[channel]);
