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
const backLink = page.getByRole('link').first();
const changeLinks = () =>
  page
    .getByRole('link')
    .elements()
    .filter((link) => link !== backLink.element());

async function userComesBack() {
  const state = inject(GlobalStateService).getState();
  await inject(SubappManager).find(app)!.load({ current: state, proposed: state }, undefined);
}

test.each(['FAT', 'BatchActionsFAT'])(
  'Only the changes that the time off calendar allows as %s are offered, also when the user comes back',
  async (contextName) => {
    onTestFinished(answerLazyload(document, (id) => findScreen('components', id)));
    const context = { [contextName]: { PauseAcrual: true } };
    await openApplication(manifest, app, 'admin', { context });
    const pause = page.getByRole('link', { name: /Pause accruals/ });
    await expect.element(pause).toBeVisible();
    expect(changeLinks()).toHaveLength(1);

    await userComesBack();
    await expect.element(pause).toBeVisible();
    expect(changeLinks()).toHaveLength(1);
  },
);
