import { expect, test } from 'vitest';
import { createSandbox } from './sandbox';

/** A browser's view of a sandbox: it keeps the cookies. */
function visitor() {
  const sandbox = createSandbox();
  const cookies = new Map<string, string>();
  const ask = async (path: string, body?: unknown) => {
    const headers = { cookie: [...cookies].map((pair) => pair.join('=')).join('; '), 'content-type': 'application/json' };
    const answer = await sandbox.fetch(
      new Request(`http://portal${path}`, { headers, ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }) }),
    );
    for (const set of answer.headers.getSetCookie()) {
      const [name, value] = set.split(';')[0]!.split('=');
      cookies.set(name!, value!);
    }
    return answer;
  };
  const signIn = (username: string, password = 'sandbox') => ask('/landing_remote/login', { username, password });
  return { sandbox, ask, signIn };
}

test('without a session only the start and the sign-in answer; with one the rest does, until it ends', async () => {
  const { ask, signIn } = visitor();
  expect((await ask('/landing_remote/json')).status).toBe(200);
  expect((await ask('/landing_remote/session')).status).toBe(401);
  expect((await signIn('admin')).status).toBe(200);
  expect((await ask('/landing_remote/session')).status).toBe(200);
  await ask('/landing_remote/invalidateSession.do', {});
  expect((await ask('/landing_remote/session')).status).toBe(401);
});

test('a user is locked after five wrong passwords, also for the right one', async () => {
  const { signIn } = visitor();
  const statuses: number[] = [];
  for (let attempt = 0; attempt < 5; attempt += 1) statuses.push((await signIn('admin', 'guess')).status);
  expect([...statuses, (await signIn('admin')).status]).toEqual([401, 401, 401, 401, 423, 423]);
});

test('another company is refused, and each visitor has a world of their own', async () => {
  const [employee, admin] = [visitor(), visitor()];
  await employee.signIn('employee');
  expect((await employee.ask('/tasks-rem/company/A10088/tasks')).status).toBe(403);
  expect(admin.sandbox.world.sessions.size).toBe(0);
});

test('it can be told to fail once', async () => {
  const { sandbox, ask } = visitor();
  sandbox.conditions.add({ address: '/json', status: 503, times: 1 });
  expect([(await ask('/landing_remote/json')).status, (await ask('/landing_remote/json')).status]).toEqual([503, 200]);
});
