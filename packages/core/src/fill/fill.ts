/** Without the characters that turn round whatever stands after them: names come from anyone. */
export const withoutBidiControls = (text: string): string => text.replace(/[\u202a-\u202e\u2066-\u2069]/g, '');

const said = (value: unknown) => withoutBidiControls(String(value ?? ''));

/**
 * Puts values into a text, as they are: a list for `{0}`, `{1}` …, a record for `{{name}}`, and a single value for `@`.
 * A placeholder that has no value stays. Nothing comes of no text. A value that ends with a period, such as "5:00 p. m.", ends the sentence, too.
 */
export function fill(
  text: string | undefined | null,
  values: readonly unknown[] | Readonly<Record<string, unknown>> | string | number,
): string {
  if (!text) return '';
  // By function, since a replacement text would take "$&" in a value for a command.
  if (typeof values !== 'object') return text.replaceAll('@', () => said(values));
  const placeholder = Array.isArray(values) ? /\{(\d+)\}(\.(?!\S))?/g : /\{\{\s*([^{}]+?)\s*\}\}(\.(?!\S))?/g;
  return text.replace(placeholder, (all, name: string, end = '') => {
    if (!Object.hasOwn(values, name)) return all;
    const value = said((values as Record<string, unknown>)[name]);
    return value.endsWith('.') ? value : value + end;
  });
}
