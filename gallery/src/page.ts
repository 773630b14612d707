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

const modules = Object.entries(import.meta.glob<{ page: Page }>('./pages/*.{ts,tsx}'));
const pages = new Map(modules.map(([file, load]) => [file.replace(/^.*\/|\.tsx?$/g, ''), load]));

export const tags = [...pages.keys()].sort();
export const loadPage = async (tag: string) => (await pages.get(tag)!()).page;
