import { GlobalStateService } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { expect, test, vi } from 'vitest';
import { quon } from '../quon/quon';
import { navigateToOverviewStage } from './overview-stage';

test('If the overview can’t be opened, the user stays and the error is only tracked', async () => {
  const failure = new Error('Unknown application');
  const setState = vi.fn().mockRejectedValue(failure);
  provide(GlobalStateService, { setState });
  const report = vi.spyOn(quon.tracker, 'error').mockReturnValue();
  navigateToOverviewStage();
  await expect.poll(() => report).toHaveBeenCalledExactlyOnceWith(failure);
  expect(setState).toHaveBeenCalledWith({ app: 'PeopleMultiWorkerCopyOverviewApp' }, undefined);
  expect(failure).toMatchObject({ severity: 'NONE' });
});
