/** The value of a cookie that scripts may read. */
export function pageCookie(name: string): string | undefined {
  if (typeof document === 'undefined') return undefined;
  const entry = document.cookie.split('; ').find((cookie) => cookie.startsWith(`${name}=`));
  const token = entry?.slice(name.length + 1);
  try {
    return token && decodeURIComponent(token);
  } catch {
    // Written as it is, with a "%" of its own.
    return token;
  }
}
