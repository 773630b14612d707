/** Returns the id by which tests and guided tours find an element, such as "contact.form.save". */
export const testId = (...parts: readonly string[]): string => parts.join('.');

/**
 * Returns a function that creates the ids of one view: `const id = withPrefix('contact', 'form')`,
 * then `id('save')`.
 */
export const withPrefix =
  (...parts: readonly string[]) =>
  (...more: readonly string[]): string =>
    testId(...parts, ...more);
