/** The name under which tests and guided tours find an element: "contact.form.save". */
export const testId = (...parts: readonly string[]): string => parts.join('.');

/** For the elements of one view: `const id = withPrefix('contact', 'form')`, then `id('save')`. */
export const withPrefix =
  (...parts: readonly string[]) =>
  (...more: readonly string[]): string =>
    testId(...parts, ...more);
