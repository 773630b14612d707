import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { UserAccessService } from './user-access';

test('a session is opened by one record, and only for a client whom the user works for', async () => {
  const { bodiesSentTo } = signInToSandbox('admin');
  const session = { branchId: '0071', clientId: '4482', caid: 'A10071', internalAdvSecVersion: '2' };
  const service = new UserAccessService();
  await service.openSession(session);
  const [{ params }] = bodiesSentTo('createSession') as any;
  expect(params[0].attrs).toEqual(Object.entries(session).map(([name, value]) => ({ name, value, changed: true })));
  await expect(service.openSession({ ...session, caid: 'A10120' })).rejects.toMatchObject({ causedBy: { status: 403 } });
});

test('a request whose answer was lost has arrived, once the service says that it is there', async () => {
  const { loseNextAnswer, user } = signInToSandbox('newcomer');
  const service = new UserAccessService();
  const ask = (message: string) => service.requestAccess('00714482', user.guid, message, 'EXTERNAL');
  loseNextAnswer('saveChangeRequestForUser', 502);
  await expect(ask('Please')).rejects.toThrow();
  expect(await ask('Please')).toEqual({});
  expect(await ask('Please')).toEqual({ responseCode: 'USR_REM_106' });
});
