import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { SubappManager } from '@vandrel/framework/subapps';
import { quon } from '@vandrel/quon/quon';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('Copied employees are listed by name even if the service only sends their ID in the other company', async () => {
  provide('VandrelQuon', quon);
  const app = 'PeopleMultiWorkerCopyDetailsApp';
  const { conditions, world } = await openApplication(manifest, app, 'group', { caid: 'A10150' });
  const [first, second] = world.company('A10120')!.people;
  const target = (workerId: string) => ({ workerId, caid: 'A10120' });
  const content = [
    { id: '1', jobId: 'C1', status: 'COMPLETED', target: target(first!.weid) },
    { id: '2', jobId: 'C1', status: 'COMPLETED', target: target(second!.weid) },
    { id: '3', jobId: 'C1', status: 'FAILED' },
  ];
  conditions.add({ address: 'copy-jobs/C1', body: { content } });
  const state = inject(GlobalStateService).getState();
  const job = { copyJobId: 'C1', sourceCaid: 'A10150', targetCaid: 'A10120' };
  await inject(SubappManager).find(app)!.load({ current: state, proposed: state }, { job });
  await expect
    .element(page.getByRole('listitem').first())
    .toHaveTextContent(`${first!.lastName}, ${first!.firstName}`);
  await expect
    .element(page.getByRole('listitem').nth(1))
    .toHaveTextContent(`${second!.lastName}, ${second!.firstName}`);
  await expect.element(page.getByRole('listitem').nth(2)).toHaveTextContent('—');
});
