import { openApp } from '@vandrel/framework/global-state';
import { retirementApps } from '../shared/codes';
import type { Filing } from './records';

/** The return to open. If it is missing, the latest one opens. */
export interface Form5500PageContext {
  ffhId: number;
}

export const openForm5500 = ({ ffhId }: Pick<Filing, 'ffhId'>) =>
  openApp(retirementApps.form5500, { ffhId } satisfies Form5500PageContext);
export const openForm8955 = ({ ffhId }: Pick<Filing, 'ffhId'>) =>
  openApp(retirementApps.form8955, { ffhId } satisfies Form5500PageContext);
