import { pageCookie } from '@vandrel/core/page-cookie';

/** What is posted before the layer has come that sends everything else. */
export function postHeaders(): Record<string, string> {
  const token = pageCookie('XSRF-TOKEN');
  return { 'content-type': 'application/json', ...(token && { 'x-xsrf-token': token }) };
}
