import { uniqBy } from 'es-toolkit';

interface Section {
  type?: string;
  /** Its first page has a header and a footer of its own. */
  titlePage?: boolean;
  headerRefs?: { type: string }[];
  footerRefs?: { type: string }[];
}
/** As the library reads it: the last paragraph of each section but the last one says how it looks. */
export interface WordBody {
  children?: { sectionProps?: Section; children?: object[] }[];
  props?: Section;
}

const sectionsOf = ({ children = [], props }: WordBody): Section[] =>
  [...children.map(({ sectionProps }) => sectionProps), props].filter((section) => section !== undefined);

export const hasOwnFirstPage = (body: WordBody): boolean => sectionsOf(body).some(({ titlePage }) => titlePage);
export function dropFirstPageHeaders(body: WordBody): void {
  for (const section of sectionsOf(body)) section.titlePage = false;
}

/** Without one of its own, a first page has none: the library would take that of the others. */
const none = { type: 'first' };

/**
 * What the library doesn't know of them: most begin on a new page, and those that name no header or footer have that of the one before.
 */
export function completeSections(body: WordBody): void {
  const ends = (body.children ?? []).filter(({ sectionProps }) => sectionProps);
  for (const [at, section] of sectionsOf(body).entries()) {
    const before = ends[at - 1];
    const former = before?.sectionProps;
    for (const refs of ['headerRefs', 'footerRefs'] as const)
      section[refs] = uniqBy([...(section[refs] ?? []), ...(former?.[refs] ?? []), none], ({ type }) => type);
    if (!/^(continuous|nextColumn)$/.test(section.type ?? ''))
      before?.children?.push({ type: 'run', children: [{ type: 'break', break: 'page' }] });
  }
}
