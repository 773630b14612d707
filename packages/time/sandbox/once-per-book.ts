import type { TimeBook } from './book';

/** What is kept of a company, or of each of its people: made when somebody first asks for it. */
export function oncePerBook<T>(make: (book: TimeBook, whose: string) => T): (book: TimeBook, whose?: string) => T {
  const books = new WeakMap<TimeBook, Map<string, T>>();
  return (book, whose = '') => {
    const known = books.get(book) ?? new Map<string, T>();
    books.set(book, known);
    if (!known.has(whose)) known.set(whose, make(book, whose));
    return known.get(whose)!;
  };
}
