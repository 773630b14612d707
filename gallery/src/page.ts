import type { TemplateResult } from 'lit';
import type { ReactElement } from 'react';

/**
 * The page of an element or of a family of React components. Each file `pages/<tag>` exports it as
 * `page` and imports the elements that it shows.
 */
export type Page = {
  /** All states to show, by their name. */
  states: Record<string, () => TemplateResult | ReactElement>;
};

const modules = import.meta.glob<{ page: Page }>('./pages/*.{ts,tsx}');
const tagOf = (file: string) => file.replace(/^.*\/|\.tsx?$/g, '');
const loaders = new Map(Object.entries(modules).map(([file, load]) => [tagOf(file), load]));

export const tags = [...loaders.keys()].sort();
export async function loadPage(tag: string): Promise<Page> {
  const { page } = await loaders.get(tag)!();
  return page;
}
