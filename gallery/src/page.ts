import type { TemplateResult } from 'lit';
import type { ReactElement } from 'react';

/** The page of one element, or of a family of React components: `pages/<tag>` exports it as `page` and imports what it shows. */
export type Page = {
  /** Every state worth seeing, by name. Each is drawn in a place of its own. */
  states: Record<string, () => TemplateResult | ReactElement>;
};

const modules = Object.entries(import.meta.glob<{ page: Page }>('./pages/*.{ts,tsx}'));
const pages = new Map(modules.map(([file, load]) => [file.replace(/^.*\/|\.tsx?$/g, ''), load]));

export const tags = [...pages.keys()].sort();
export const loadPage = async (tag: string) => (await pages.get(tag)!()).page;
