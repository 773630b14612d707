export function pageCookie(name: string): string | undefined {
  if (typeof document === 'undefined') return undefined;
  const entry = document.cookie.split('; ').find((cookie) => cookie.startsWith(`${name}=`));
  const token = entry?.slice(name.length + 1);
  try {
    return token && decodeURIComponent(token);
  } catch {
    // The value isn't encoded: it contains a literal "%".
    return token;
  }
}
