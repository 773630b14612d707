import type { TimeBook } from './book';

/**
 * Returns a function that stores a value for each company, or for each of its employees. The value
 * is created when it is first used.
 */
export function oncePerBook<T>(
  make: (book: TimeBook, whose: string) => T,
): (book: TimeBook, whose?: string) => T {
  const books = new WeakMap<TimeBook, Map<string, T>>();
  return (book, whose = '') => {
    const known = books.get(book) ?? new Map<string, T>();
    books.set(book, known);
    if (!known.has(whose)) known.set(whose, make(book, whose));
    return known.get(whose)!;
  };
}
