import { retirementApps } from '../shared/codes';
import { openPage } from '../shared/ways';
import type { Filing } from './records';

/** Which return the page opens. Left out, the latest. */
export interface Form5500Entry {
  ffhId: number;
}

export const openForm5500 = ({ ffhId }: Pick<Filing, 'ffhId'>): void =>
  openPage(retirementApps.form5500, { ffhId } satisfies Form5500Entry);
export const openForm8955 = ({ ffhId }: Pick<Filing, 'ffhId'>): void =>
  openPage(retirementApps.form8955, { ffhId } satisfies Form5500Entry);
