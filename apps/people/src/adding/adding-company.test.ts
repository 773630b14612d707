import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { companyIn } from './adding-company';

test('staff who look at several clients read to which of them somebody is added', async () => {
  const { clients: selectedClients } = signIn('admin').user;
  signIn('staff');
  await inject(GlobalStateService).setState({ selectedInternalClient: { selectedClients, version: '', advSecVersion: '' } });
  const [first, second] = selectedClients;
  const { caid: ssoCaid, displayId: clientId, displayName } = second!;
  expect(companyIn({ ssoCaid, clientId }, first)).toMatchObject({ caid: ssoCaid, displayName });
});
