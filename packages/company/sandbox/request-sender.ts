import type { Sandbox } from '@vandrel/sandbox';
import { clientAccessBookOf } from '@vandrel/sandbox/services/client-access';
import { beforeEach } from 'vitest';

/**
 * For tests: returns a function that sends a request as a user who is signed in.
 * `requestSender(sandbox)('admin', 'GET /company-rem/A10071/jobs')`
 */
export function requestSender(sandbox: Sandbox) {
  beforeEach(() => {
    for (const user of sandbox.world.users)
      sandbox.world.sessions.set(user.username, { user, startedAt: 0 });
  });
  return async <T = any>(
    username: string,
    address: string,
    sent?: object,
  ): Promise<T & { http: number; ids: string[] }> => {
    const { world, fetch } = sandbox;
    const [method, path = ''] = address.split(' ');
    const company = world.company(/A1\d{4}/.exec(path)?.[0] ?? '') ?? world.company('A10140')!;
    clientAccessBookOf(world).begin(company.displayId, world.sessions.get(username)!, {
      takesOver: true,
    });
    const answer = await fetch(path, {
      method,
      headers: { cookie: `SMSESSION=${username}` },
      body: sent && JSON.stringify(sent),
    });
    const text = await answer.text();
    const body = text ? JSON.parse(text) : {};
    return {
      ...body,
      http: answer.status,
      ids: body.messages?.map(({ messageId }: { messageId: string }) => messageId),
    };
  };
}
