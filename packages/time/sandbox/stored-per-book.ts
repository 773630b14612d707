import type { TimeBook } from './book';

/**
 * Returns a function that stores a value for each company, or for each of its employees. The value
 * is created when it is first used.
 */
export function storedPerBook<T>(
  create: (book: TimeBook, ownerId: string) => T,
): (book: TimeBook, ownerId?: string) => T {
  const valuesByBook = new WeakMap<TimeBook, Map<string, T>>();
  return (book, ownerId = '') => {
    const values = valuesByBook.get(book) ?? new Map<string, T>();
    valuesByBook.set(book, values);
    if (!values.has(ownerId)) values.set(ownerId, create(book, ownerId));
    return values.get(ownerId)!;
  };
}
