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

export function formOf(stored: Demographics): ProfileForm {
  const { displayName = '', industryType, industryCode, industryName, logoId = '' } = stored;
  const {
    seasonalBusiness,
    beginMonth = '',
    beginDay = '',
    endMonth = '',
    endDay = '',
  } = stored.seasonalBusiness ?? {};
  return {
    displayName,
    industry: industryCode
      ? {
          classificationCode: industryCode,
          industryClassType: industryType,
          name: industryName ?? industryCode,
        }
      : undefined,
    season: seasonalBusiness
      ? {
          isSeasonal: true,
          startMonth: beginMonth,
          startDay: `${beginDay}`,
          endMonth,
          endDay: `${endDay}`,
        }
      : noSeason,
    logo: logoId,
  };
}

/** The classification that is used if an industry doesn't name one. */
const usualClass = 'NAICS';

/** Returns the JSON patch for the changed fields. The logo isn't a part of this record. */
export function changesTo(
  stored: Demographics,
  { displayName, industry, season }: ProfileForm,
): JsonPatchOperation[] {
  const at = (path: string) => `/clientAccounts/${stored.accountNumber}/${path}`;
  const former = formOf(stored);
  const operations: JsonPatchOperation[] = [];

  const { classificationCode: code, industryClassType: type = stored.industryType } =
    industry ?? {};
  if (code && (code !== stored.industryCode || type !== stored.industryType)) {
    operations.push(
      { op: 'add', path: at('industryType'), value: type ?? usualClass },
      { op: 'add', path: at('industryCode'), value: code },
    );
  }

  if (!isEqual(season, former.season)) {
    const parts = {
      beginMonth: season.startMonth,
      beginDay: Number(season.startDay),
      endMonth: season.endMonth,
      endDay: Number(season.endDay),
    };
    const seasonal = (part: string) => at(`seasonalBusiness/${part}`);
    for (const [part, value] of Object.entries(parts)) {
      operations.push(
        season.isSeasonal
          ? { op: 'add', path: seasonal(part), value }
          : { op: 'remove', path: seasonal(part) },
      );
    }
    const isSeasonal = seasonal('seasonalBusiness');
    operations.push(
      season.isSeasonal
        ? { op: 'replace', path: isSeasonal, value: true }
        : { op: 'remove', path: isSeasonal },
    );
  }

  const name = displayName.trim();
  if (name !== former.displayName) {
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
export const daysOf = (month: string): string[] =>
  month ? range(1, dayIn(`${Number(month) + 1}`, 0).getUTCDate() + 1).map((day) => `${day}`) : [];

/** Returns a text such as "April 15 - October 31". Unknown parts are left out. */
export function seasonText({ startMonth, startDay, endMonth, endDay }: Season): string {
  const names = dateFormat({ month: 'long', day: 'numeric', timeZone: 'UTC' });
  const text = (month: string, day: string) =>
    month && day ? names.format(dayIn(month, Number(day))) : '';
  return [text(startMonth, startDay), text(endMonth, endDay)].filter(Boolean).join(' - ');
}
