import type { Context } from 'hono';
import { getCookie, setCookie } from 'hono/cookie';

const xsrfCookie = 'XSRF-TOKEN';

/** The page copies this cookie into a header, which the page of another site can't: it doesn't read our cookies. */
export function setXsrfCookie(context: Context): void {
  if (!getCookie(context, xsrfCookie)) setCookie(context, xsrfCookie, crypto.randomUUID(), { path: '/', sameSite: 'Lax' });
}

/** Why a change is refused that another site may have sent in its visitor's name. */
export function forgeryFaultIn(context: Context): string | undefined {
  const { req } = context;
  if (req.method === 'GET' || req.method === 'HEAD') return undefined;
  const origin = req.header('origin');
  if (origin && (!URL.canParse(origin) || new URL(origin).host !== new URL(req.url).host)) return `${origin} is another site.`;
  // A form has no headers of its own, whether it opens a page or signs somebody in.
  if (req.header('sec-fetch-mode') === 'navigate' || req.path.startsWith('/smlogin/')) return undefined;
  const token = getCookie(context, xsrfCookie);
  return token && req.header('x-xsrf-token') === token ? undefined : `The header x-xsrf-token has to repeat the cookie ${xsrfCookie}.`;
}
