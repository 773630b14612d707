/** Without the characters that turn round whatever stands after them: names come from anyone. */
export const withoutTurns = (text: string): string => text.replace(/[\u202a-\u202e\u2066-\u2069]/g, '');

const said = (value: unknown) => withoutTurns(String(value ?? ''));

/**
 * Puts values into a text, as they are: a list for `{0}`, `{1}` …, a record for `{{name}}`, and a single value for `@`.
 * A placeholder that has no value stays. Nothing comes of no text.
 */
export function fill(
  text: string | undefined | null,
  values: readonly unknown[] | Readonly<Record<string, unknown>> | string | number,
): string {
  if (!text) return '';
  // By function, since a replacement text would take "$&" in a value for a command.
  if (typeof values !== 'object') return text.replaceAll('@', () => said(values));
  const placeholder = Array.isArray(values) ? /\{(\d+)\}/g : /\{\{\s*([^{}]+?)\s*\}\}/g;
  return text.replace(placeholder, (all, name: string) =>
    Object.hasOwn(values, name) ? said((values as Record<string, unknown>)[name]) : all,
  );
}
