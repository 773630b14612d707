import type { Context } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';

const xsrfCookie = 'XSRF-TOKEN';

/**
 * Sets the cookie that the page copies into a header. The page of another site can't do this, as it
 * can't read the cookie.
 */
export function setXsrfCookie(context: Context): void {
  if (!getCookie(context, xsrfCookie))
    setCookie(context, xsrfCookie, crypto.randomUUID(), { path: '/', sameSite: 'Lax' });
}

/** Returns why a change is refused if another site may have sent it in the user's name. */
export function forgeryFaultIn(context: Context): string | undefined {
  const { req } = context;
  if (req.method === 'GET' || req.method === 'HEAD') return undefined;
  const origin = req.header('origin');
  if (origin && (!URL.canParse(origin) || new URL(origin).host !== new URL(req.url).host))
    return `${origin} is another site.`;
  // Forms can't send this header, whether they open a page or sign the user in.
  if (req.header('sec-fetch-mode') === 'navigate' || req.path.startsWith('/smlogin/'))
    return undefined;
  const token = getCookie(context, xsrfCookie);
  return token && req.header('x-xsrf-token') === token
    ? undefined
    : `The header x-xsrf-token has to repeat the cookie ${xsrfCookie}.`;
}
