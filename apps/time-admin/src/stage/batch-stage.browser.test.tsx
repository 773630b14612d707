import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { SubappManager } from '@vandrel/framework/subapps';
import { answerLazyload } from '@vandrel/quon/answer-lazyload';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const app = 'TAA_ADMIN_BATCHACTION';
const changes = () => page.getByRole('link').elements().length;

test.each(['FAT', 'BatchActionsFAT'])(
  'what the time off calendar hands over as %s decides what can be changed, also for whoever comes back',
  async (name) => {
    onTestFinished(answerLazyload(document, (id) => findScreen('components', id)));
    await openApplication(manifest, app, 'admin', { context: { [name]: { PauseAcrual: true } } });
    const pause = page.getByRole('link', { name: /Pause accruals/ });
    await expect.element(pause).toBeVisible();
    // One link is the change itself, the other is the back link.
    expect(changes()).toBe(2);
    const state = inject(GlobalStateService).getState();
    await inject(SubappManager).find(app)!.load({ current: state, proposed: state }, undefined);
    await expect.element(pause).toBeVisible();
    expect(changes()).toBe(2);
  },
);
