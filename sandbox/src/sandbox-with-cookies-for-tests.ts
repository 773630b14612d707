import { createSandbox } from './sandbox';

/**
 * A browser's view of a sandbox: it keeps the cookies, and repeats in a header what the page has
 * to.
 */
export function sandboxWithCookies() {
  const sandbox = createSandbox();
  const cookies = new Map<string, string>();
  const ask = async (path: string, body?: unknown, more: Record<string, string> = {}) => {
    const headers = {
      cookie: [...cookies].map((pair) => pair.join('=')).join('; '),
      'content-type':
        body instanceof URLSearchParams ? 'application/x-www-form-urlencoded' : 'application/json',
      'x-xsrf-token': cookies.get('XSRF-TOKEN') ?? '',
      ...more,
    };
    const answer = await sandbox.fetch(
      new Request(`http://portal${path}`, {
        headers,
        ...(body !== undefined && {
          method: 'POST',
          body: body instanceof URLSearchParams ? body : JSON.stringify(body),
        }),
      }),
    );
    for (const set of answer.headers.getSetCookie()) {
      const [name, value] = set.split(';')[0]!.split('=');
      cookies.set(name!, value!);
    }
    return answer;
  };
  const signIn = async (username: string, password = 'sandbox') => {
    await ask('/landing_remote/json');
    return ask('/landing_remote/login', { username, password });
  };
  return { sandbox, ask, signIn };
}
