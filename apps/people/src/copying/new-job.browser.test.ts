import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { quon } from '@vandrel/quon/quon';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

function openNewJob(username: string, caid: string) {
  provide('VandrelQuon', quon);
  return openApplication(manifest, 'PeopleMultiWorkerCopyNewJobApp', username, { caid });
}
const choose = async (name: string) => {
  await button('Choose people').click();
  await page.getByRole('checkbox', { name }).click();
  await button('Use these people').click();
};

test('Retrying after the copy page failed to open doesn’t copy the same people again', async () => {
  const { bodiesSentTo } = await openNewJob('group', 'A10150');
  await page.getByLabelText(/^Company/).selectOptions('Larkspur Hazard (0128 3324)');
  await choose('Langbourne, Keiko');
  const state = inject(GlobalStateService);
  await state.setState({ app: { id: 'PeopleMultiWorkerCopyNewJobApp' } as never });
  const open = vi.spyOn(state, 'setState').mockRejectedValue(new Error('The scripts didn’t come.'));
  await button('Copy').click();
  await expect.poll(() => open).toHaveBeenCalledTimes(1);
  await button('Copy').click();
  await expect.poll(() => open).toHaveBeenCalledTimes(2);
  expect(bodiesSentTo('copy-jobs/new')).toHaveLength(1);
  await choose('Marbourne, Liam');
  await button('Copy').click();
  await expect.poll(() => open).toHaveBeenCalledTimes(3);
  expect(bodiesSentTo('copy-jobs/new')).toHaveLength(2);
});

test('Copying people who have left the company needs a confirmation', async () => {
  const { bodiesSentTo } = await openNewJob('admin', 'A10071');
  await page.getByLabelText(/^Company/).selectOptions('Finch Street Catering (0088 1720)');
  await button('Choose people').click();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await button('Use these people').click();
  await button('Copy').click();
  await expect.element(page.getByText(/^No longer with this company: Pavel Novák\./)).toBeVisible();
  await button('Cancel').click();
  expect(bodiesSentTo('copy-jobs/new')).toHaveLength(0);
  await button('Copy').click();
  await button('Copy them, too').click();
  await expect.poll(() => bodiesSentTo('copy-jobs/new')).toHaveLength(1);
});

test('Copying people who already work in the other company needs a confirmation', async () => {
  const { bodiesSentTo, conditions } = await openNewJob('group', 'A10150');
  await page.getByLabelText(/^Company/).selectOptions('Larkspur Hazard (0128 3324)');
  await choose('Nguyen, Linh');
  // While the page can't check who works there, nobody is copied.
  conditions.add({ address: '/party-rem/people', status: 503, times: 1 });
  await button('Copy').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Copy').click();
  await expect
    .element(page.getByText('already work in the other company: Linh Nguyen.'))
    .toBeVisible();
  await button('Cancel').click();
  expect(bodiesSentTo('copy-jobs/new')).toHaveLength(0);
});

test('The copy page opens even if the service only confirms that copying has started', async () => {
  const { conditions } = await openNewJob('group', 'A10150');
  // The service starts the job, but doesn't return it.
  conditions.add({ address: 'copy-jobs/new', body: { success: true }, isDone: true });
  await page.getByLabelText(/^Company/).selectOptions('Larkspur Hazard (0128 3324)');
  await choose('Langbourne, Keiko');
  const open = vi
    .spyOn(inject(GlobalStateService), 'setState')
    .mockRejectedValue(new Error('Nobody needs the page.'));
  await button('Copy').click();
  const job = expect.objectContaining({ targetCaid: 'A10128' });
  await expect
    .poll(() => open)
    .toHaveBeenCalledWith({ app: 'PeopleMultiWorkerCopyDetailsApp' }, { job });
});
