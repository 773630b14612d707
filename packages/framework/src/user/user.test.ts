import { expect, test, vi } from 'vitest';
import { UserInfoService } from './user';

test('the user is asked for once, and again only after a failure', async () => {
  const data = { attrs: [{ name: 'guid', value: 'G1' }] };
  const request = vi.fn(async () => ({ status: 200, data, metadata: {} })).mockRejectedValueOnce(new Error('Offline'));
  const users = new UserInfoService(request);
  await expect(users.getUserInfo()).rejects.toThrow('Offline');
  const [user, same] = await Promise.all([users.getUserInfo(), users.getUserInfo()]);
  expect(user).toMatchObject({ guid: 'G1', clients: [], applications: {} });
  expect([same, request.mock.calls.length]).toEqual([user, 2]);
});
