import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { uniq } from 'es-toolkit';
import type { OnboardingActivity } from '../records';
import { activityTitleOf, isLockedForUser, setupAreas } from '../setups';

const isFirmsActivity = (activityName: string) =>
  setupAreas.CsoVdxSetupApp.activities.some(({ name }) => name === activityName);

/**
 * Returns a text that says what has to be completed first, with the titles that users see.
 * Components that show it also have to call `useText`, so that they redraw when the language
 * changes.
 */
export function waitingText({ waitsFor = [] }: Pick<OnboardingActivity, 'waitsFor'> = {}): string {
  const { text } = inject(LocaleService);
  const waitsForFirm = waitsFor.length > 0 && waitsFor.every(isFirmsActivity);
  if (waitsForFirm && isLockedForUser(setupAreas.CsoVdxSetupApp)) return text('setup.waitsForFirm');
  const titles = uniq(waitsFor.flatMap((name) => activityTitleOf(name) ?? []));
  if (titles.length === 0) return text('setup.waiting');
  const titleTexts = titles.map((title) => text(title));
  return text('setup.waitsFor', [titleTexts.join(', ')]);
}
