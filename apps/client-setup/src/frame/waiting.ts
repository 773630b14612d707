import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { uniq } from 'es-toolkit';
import type { OnboardingActivity } from '../records';
import { isLockedForUser, setupAreas, titleOf } from '../setups';

const isFirms = (activity: string) =>
  setupAreas.CsoVdxSetupApp.activities.some(({ name }) => name === activity);

/**
 * Returns a text that says what has to be completed first, with the titles that users see.
 * Components that show it also have to call `useText`, so that they redraw when the language
 * changes.
 */
export function waitingText({ waitsFor = [] }: Pick<OnboardingActivity, 'waitsFor'> = {}): string {
  const { text } = inject(LocaleService);
  if (isLockedForUser(setupAreas.CsoVdxSetupApp) && waitsFor.length > 0 && waitsFor.every(isFirms))
    return text('setup.waitsForFirm');
  const titles = uniq(waitsFor.flatMap((name) => titleOf(name) ?? []));
  if (titles.length === 0) return text('setup.waiting');
  return text('setup.waitsFor', [titles.map((title) => text(title)).join(', ')]);
}
