/**
 * Removes Unicode characters that change the direction of the text after them. User-entered names
 * may contain them.
 */
export const withoutBidiControls = (text: string): string =>
  text.replace(/[\u202a-\u202e\u2066-\u2069]/g, '');

const textOf = (value: unknown) => withoutBidiControls(String(value ?? ''));

/**
 * Inserts values into a text: a list for `{0}`, `{1}` …, an object for `{{name}}`, and a single
 * value for `@`. A placeholder without a value stays. Returns an empty string if there is no text.
 * If a value ends with a period, such as "5:00 p. m.", the sentence gets no second period.
 */
export function fill(
  text: string | undefined | null,
  values: readonly unknown[] | Readonly<Record<string, unknown>> | string | number,
): string {
  if (!text) return '';
  // Uses a function, because `replaceAll` would interpret "$&" in a replacement string.
  if (typeof values !== 'object') return text.replaceAll('@', () => textOf(values));
  const placeholder = Array.isArray(values)
    ? /\{(\d+)\}(\.(?!\S))?/g
    : /\{\{\s*([^{}]+?)\s*\}\}(\.(?!\S))?/g;
  return text.replace(placeholder, (all, name: string, end = '') => {
    if (!Object.hasOwn(values, name)) return all;
    const value = textOf((values as Record<string, unknown>)[name]);
    return value.endsWith('.') ? value : value + end;
  });
}
