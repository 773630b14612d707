import { displayTime } from '@vandrel/time/clock';
import { punchTypes } from '@vandrel/time/codes';
import type { PersonDetails } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { punchTypeText } from '../codes';
import type { Key } from '../texts/en';

const nonWorkTexts: Partial<Record<string, Key>> = {
  START_NON_WORK: 'vandrel.app.time.admin.employeeDetails.nonWorkStart',
  END_NON_WORK: 'vandrel.app.time.admin.employeeDetails.nonWorkEnd',
};

/** Returns for example "Clock in (8:02 AM)" or "Start of Jury duty (1:00 PM)". */
export function punchLabel(
  { punchType, dateTime, nonWorkPayType }: NonNullable<PersonDetails['punches']>[number],
  preference: TimePreference,
  text: (key: Key) => string,
): string {
  const nameOf = () => {
    const nonWorkText = nonWorkTexts[punchType ?? ''];
    if (nonWorkText && nonWorkPayType) return `${text(nonWorkText)} ${nonWorkPayType}`;
    const typeText = punchTypeText(punchType && punchTypes[punchType]);
    return typeText && text(typeText);
  };
  const time = displayTime(dateTime, preference);
  return [nameOf(), time && `(${time})`].filter(Boolean).join(' ');
}
