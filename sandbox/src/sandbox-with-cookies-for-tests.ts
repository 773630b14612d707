import { createSandbox } from './sandbox';

/**
 * Returns a sandbox and the functions of a simulated browser. It stores cookies, and repeats the
 * cookie against forged requests in a header, like the page.
 */
export function sandboxWithCookies() {
  const sandbox = createSandbox();
  const cookies = new Map<string, string>();
  const ask = async (path: string, body?: unknown, otherHeaders: Record<string, string> = {}) => {
    const isForm = body instanceof URLSearchParams;
    const headers = {
      cookie: [...cookies].map(([name, value]) => `${name}=${value}`).join('; '),
      'content-type': isForm ? 'application/x-www-form-urlencoded' : 'application/json',
      'x-xsrf-token': cookies.get('XSRF-TOKEN') ?? '',
      ...otherHeaders,
    };
    const content = isForm ? body : JSON.stringify(body);
    const request = new Request(
      `http://portal${path}`,
      body === undefined ? { headers } : { method: 'POST', headers, body: content },
    );
    const answer = await sandbox.fetch(request);
    for (const cookie of answer.headers.getSetCookie()) {
      const [nameAndValue = ''] = cookie.split(';');
      const [name = '', value = ''] = nameAndValue.split('=');
      cookies.set(name, value);
    }
    return answer;
  };
  const signIn = async (username: string, password = 'sandbox') => {
    await ask('/landing_remote/json');
    return ask('/landing_remote/login', { username, password });
  };
  return { sandbox, ask, signIn };
}
