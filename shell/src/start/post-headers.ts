import { pageCookie } from '@vandrel/core/page-cookie';

/** Returns the headers for POST requests that are sent before the data layer is loaded. */
export function postHeaders(): Record<string, string> {
  const token = pageCookie('XSRF-TOKEN');
  return { 'content-type': 'application/json', ...(token && { 'x-xsrf-token': token }) };
}
