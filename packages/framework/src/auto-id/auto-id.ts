/** Sets both attributes by which the firm's tests, product tours and analytics find an element. */
export const autoIdProps = (id: string | undefined) => ({
  'data-vndlautoid': id,
  'data-testid': id,
});
