import { uniqBy } from 'es-toolkit';

interface Section {
  type?: string;
  /** The first page of the section has a different header and footer. */
  titlePage?: boolean;
  headerRefs?: { type: string }[];
  footerRefs?: { type: string }[];
}
/**
 * The document as the library reads it. The properties of a section are stored in its last
 * paragraph, those of the last section in the body.
 */
export interface WordBody {
  children?: { sectionProps?: Section; children?: object[] }[];
  props?: Section;
}

const sectionsOf = ({ children = [], props }: WordBody): Section[] =>
  [...children.map(({ sectionProps }) => sectionProps), props].filter(
    (section) => section !== undefined,
  );

export const hasOwnFirstPage = (body: WordBody): boolean =>
  sectionsOf(body).some(({ titlePage }) => titlePage);
export function dropFirstPageHeaders(body: WordBody): void {
  for (const section of sectionsOf(body)) section.titlePage = false;
}

/**
 * An empty header or footer for first pages that have none. Otherwise the library would use the
 * header of the other pages.
 */
const emptyFirstPage = { type: 'first' };

/**
 * Adds what the library doesn't know about sections. Most start on a new page, and a section
 * without header or footer uses those of the previous one.
 */
export function completeSections(body: WordBody): void {
  const lastParagraphs = (body.children ?? []).filter(({ sectionProps }) => sectionProps);
  for (const [index, section] of sectionsOf(body).entries()) {
    const previousParagraph = lastParagraphs[index - 1];
    const previousSection = previousParagraph?.sectionProps;
    for (const refs of ['headerRefs', 'footerRefs'] as const) {
      const inheritedRefs = previousSection?.[refs] ?? [];
      section[refs] = uniqBy(
        [...(section[refs] ?? []), ...inheritedRefs, emptyFirstPage],
        ({ type }) => type,
      );
    }
    const staysOnPage = /^(continuous|nextColumn)$/.test(section.type ?? '');
    if (!staysOnPage)
      previousParagraph?.children?.push({
        type: 'run',
        children: [{ type: 'break', break: 'page' }],
      });
  }
}
