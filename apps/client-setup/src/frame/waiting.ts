import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { uniq } from 'es-toolkit';
import type { OnboardingActivity } from '../records';
import { isLockedForUser, setupAreas, titleOf } from '../setups';

const isFirms = (activity: string) => setupAreas.CsoVdxSetupApp.activities.some(({ name }) => name === activity);

/** What has to be done before, by the titles under which people find it. A view that uses it calls `useText`, too. */
export function waitingText({ waitsFor = [] }: Pick<OnboardingActivity, 'waitsFor'> = {}): string {
  const { text } = inject(LocaleService);
  if (isLockedForUser(setupAreas.CsoVdxSetupApp) && waitsFor.length > 0 && waitsFor.every(isFirms)) return text('setup.waitsForFirm');
  const titles = uniq(waitsFor.flatMap((name) => titleOf(name) ?? []));
  if (titles.length === 0) return text('setup.waiting');
  return text('setup.waitsFor', [titles.map((title) => text(title)).join(', ')]);
}
