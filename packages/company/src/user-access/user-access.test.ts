/*
 * Runs the service class against the sandbox, looking at both the body that is sent and the way
 * replies and failures reach the caller. The retry test depends on one service instance being kept
 * across calls, because that instance remembers the unanswered request.
 */
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { UserAccessService } from './user-access';

test('A session opens only for a company that the user works for', async () => {
  const { bodiesSentTo } = signInToSandbox('admin');
  const session = {
    branchId: '0071',
    clientId: '4482',
    caid: 'A10071',
    internalAdvSecVersion: '2',
  };
  const service = new UserAccessService();
  await service.openSession(session);
  const [{ params }] = bodiesSentTo('createSession') as any;
  // The attributes are compared as an ordered list, so `session` must name its fields in the order
  // of the request contract.
  expect(params[0].attrs).toEqual(
    Object.entries(session).map(([name, value]) => ({ name, value, changed: true })),
  );
  await expect(service.openSession({ ...session, caid: 'A10120' })).rejects.toMatchObject({
    causedBy: { status: 403 },
  });
});

test('Retrying an access request whose response was lost succeeds', async () => {
  const { loseNextAnswer, user } = signInToSandbox('newcomer');
  const service = new UserAccessService();
  // Each call builds a new object, so a repeat is recognised by equal contents, not by identity.
  const ask = (message: string) =>
    service.requestAccess({
      companyId: '00714482',
      guid: user.guid,
      message,
      ldapType: 'EXTERNAL',
    });
  loseNextAnswer('saveChangeRequestForUser', 502);
  await expect(ask('Please')).rejects.toThrow();
  expect(await ask('Please')).toEqual({});
  // The successful retry has cleared the remembered request, so the same duplicate code now
  // reaches the caller.
  expect(await ask('Please')).toEqual({ responseCode: 'USR_REM_106' });
});
