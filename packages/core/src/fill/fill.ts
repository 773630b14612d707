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
  if (typeof values !== 'object') return text.replaceAll('@', () => String(values ?? ''));
  const placeholder = Array.isArray(values) ? /\{(\d+)\}/g : /\{\{\s*([^{}]+?)\s*\}\}/g;
  return text.replace(placeholder, (all, name: string) =>
    Object.hasOwn(values, name) ? String((values as Record<string, unknown>)[name] ?? '') : all,
  );
}
