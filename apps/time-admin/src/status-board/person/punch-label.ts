import { displayTime } from '@vandrel/time/clock';
import { punchTypes } from '@vandrel/time/codes';
import type { PersonDetails } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { punchTypeText } from '../codes';
import type { Key } from '../texts/en';

const nonWork: Partial<Record<string, Key>> = {
  START_NON_WORK: 'vandrel.app.time.admin.employeeDetails.nonWorkStart',
  END_NON_WORK: 'vandrel.app.time.admin.employeeDetails.nonWorkEnd',
};

/** Returns for example "Clock in (8:02 AM)" or "Start of Jury duty (1:00 PM)". */
export function punchLabel(
  { punchType, dateTime, nonWorkPayType }: NonNullable<PersonDetails['punches']>[number],
  preference: TimePreference,
  text: (key: Key) => string,
): string {
  const key = nonWorkPayType && nonWork[punchType ?? ''];
  const kind = punchTypeText(punchType && punchTypes[punchType]);
  const name = key ? `${text(key)} ${nonWorkPayType}` : kind && text(kind);
  const time = displayTime(dateTime, preference);
  return [name, time && `(${time})`].filter(Boolean).join(' ');
}
