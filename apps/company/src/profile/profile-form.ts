import type { Demographics, IndustryType, JsonPatchOperation } from '@vandrel/company/profile';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { isEqual, range } from 'es-toolkit';

/** The time of the year in which a company works. Months are "01" to "12". */
export interface Season {
  isSeasonal: boolean;
  startMonth: string;
  startDay: string;
  endMonth: string;
  endDay: string;
}

export interface ProfileForm {
  displayName: string;
  industry: Pick<IndustryType, 'classificationCode' | 'industryClassType' | 'name'> | undefined;
  season: Season;
  /** The id of the stored logo, or a new file. Empty for no logo. */
  logo: string | File;
}

export const noSeason: Season = {
  isSeasonal: false,
  startMonth: '',
  startDay: '',
  endMonth: '',
  endDay: '',
};

function industryOf(stored: Demographics): ProfileForm['industry'] {
  const { industryType, industryCode, industryName } = stored;
  if (!industryCode) return undefined;
  return {
    classificationCode: industryCode,
    industryClassType: industryType,
    name: industryName ?? industryCode,
  };
}

function seasonOf({ seasonalBusiness: season }: Demographics): Season {
  if (!season?.seasonalBusiness) return noSeason;
  const { beginMonth = '', beginDay = '', endMonth = '', endDay = '' } = season;
  return {
    isSeasonal: true,
    startMonth: beginMonth,
    startDay: `${beginDay}`,
    endMonth,
    endDay: `${endDay}`,
  };
}

export const formOf = (stored: Demographics): ProfileForm => ({
  displayName: stored.displayName ?? '',
  industry: industryOf(stored),
  season: seasonOf(stored),
  logo: stored.logoId ?? '',
});

/** The classification that is used if an industry doesn't name one. */
const defaultClassification = 'NAICS';

/** Returns the JSON patch for the changed fields. The logo isn't a part of this record. */
export function changesTo(
  storedProfile: Demographics,
  { displayName, industry, season }: ProfileForm,
): JsonPatchOperation[] {
  const at = (path: string) => `/clientAccounts/${storedProfile.accountNumber}/${path}`;
  const storedForm = formOf(storedProfile);
  const operations: JsonPatchOperation[] = [];

  const { classificationCode: code, industryClassType: type = storedProfile.industryType } =
    industry ?? {};
  if (code && (code !== storedProfile.industryCode || type !== storedProfile.industryType)) {
    operations.push(
      { op: 'add', path: at('industryType'), value: type ?? defaultClassification },
      { op: 'add', path: at('industryCode'), value: code },
    );
  }

  if (!isEqual(season, storedForm.season)) {
    const parts = {
      beginMonth: season.startMonth,
      beginDay: Number(season.startDay),
      endMonth: season.endMonth,
      endDay: Number(season.endDay),
    };
    const { isSeasonal } = season;
    for (const [part, value] of Object.entries(parts)) {
      const path = at(`seasonalBusiness/${part}`);
      operations.push(isSeasonal ? { op: 'add', path, value } : { op: 'remove', path });
    }
    const path = at('seasonalBusiness/seasonalBusiness');
    operations.push(isSeasonal ? { op: 'replace', path, value: true } : { op: 'remove', path });
  }

  const name = displayName.trim();
  if (name !== storedForm.displayName) {
    const path = at('names/DISPLAY/0/name');
    operations.push(name ? { op: 'add', path, value: name } : { op: 'remove', path });
  }
  return operations;
}

/** Uses a leap year, so that February 29 can be chosen. */
const dayIn = (month: string, day: number) => new Date(Date.UTC(2024, Number(month) - 1, day));

export const months = (): [value: string, name: string][] => {
  const names = dateFormat({ month: 'long', timeZone: 'UTC' });
  return range(1, 13).map((month) => [
    `${month}`.padStart(2, '0'),
    names.format(dayIn(`${month}`, 1)),
  ]);
};
/** Returns the days of a month. Empty if no month is chosen. */
export function daysOf(month: string): string[] {
  if (!month) return [];
  const lastDay = dayIn(`${Number(month) + 1}`, 0).getUTCDate();
  return range(1, lastDay + 1).map((day) => `${day}`);
}

/** Returns a text such as "April 15 - October 31". Unknown parts are left out. */
export function seasonText({ startMonth, startDay, endMonth, endDay }: Season): string {
  const names = dateFormat({ month: 'long', day: 'numeric', timeZone: 'UTC' });
  const text = (month: string, day: string) =>
    month && day ? names.format(dayIn(month, Number(day))) : '';
  return [text(startMonth, startDay), text(endMonth, endDay)].filter(Boolean).join(' - ');
}
