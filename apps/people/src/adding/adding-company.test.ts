import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { addingCompanyOf } from './adding-company';

test('Staff with several clients see which company they are adding a person to', async () => {
  const { clients: selectedClients } = signInToSandbox('admin').user;
  signInToSandbox('staff');
  await inject(GlobalStateService).setState({
    selectedInternalClient: { selectedClients, version: '', advSecVersion: '' },
  });
  const [first, second] = selectedClients;
  const { caid: ssoCaid, displayId: clientId, displayName } = second!;
  expect(addingCompanyOf({ ssoCaid, clientId }, first)).toMatchObject({
    caid: ssoCaid,
    displayName,
  });
});
