/** Under both names, by which the firm’s tests, tours and statistics find a part. */
export const autoIdProps = (id: string | undefined) => ({ 'data-vndlautoid': id, 'data-testid': id });
