import type { TemplateResult } from 'lit';

/** The page of one element: `pages/<tag>.ts` exports it as `page` and imports the elements that it shows. */
export type Page = {
  /** Every state worth seeing, by name. Each is drawn in a place of its own. */
  states: Record<string, () => TemplateResult>;
};

const modules = import.meta.glob<{ page: Page }>('./pages/*.ts');
const sources = import.meta.glob<string>('../../packages/{zarnet,quon}/src/*/*.ts', { query: '?raw', import: 'default' });

export const tags = Object.keys(modules).map((file) => file.slice('./pages/'.length, -'.ts'.length));

export const loadPage = async (tag: string) => (await modules[`./pages/${tag}.ts`]!()).page;

/** One row of what can be used of an element: an attribute, event, slot or part. */
export type Feature = { kind: 'attr' | 'fires' | 'slot' | 'csspart'; name: string; text: string };
export type Description = { text: string; features: Feature[] };

/** Reads the comment at the element's class, which says what it offers. */
export async function describeElement(tag: string): Promise<Description> {
  const [set, ...words] = tag.split('-');
  const name = words.join('-');
  const source = await sources[`../../packages/${set === 'quon' ? 'quon' : 'zarnet'}/src/${name}/${name}.ts`]?.();
  const comment = source?.match(/\/\*\*((?:(?!\*\/).)*)\*\/\s*@customElement/s)?.[1] ?? '';
  const lines = comment.split('\n').map((line) => line.replace(/^\s*\* ?/, ''));
  const features = lines.flatMap((line) => {
    const [, kind, name, text] = line.match(/^@(attr|fires|slot|csspart)\s+(?:([\w-]+)\s+)?- (.*)/) ?? [];
    return kind ? [{ kind: kind as Feature['kind'], name: name ?? '(default)', text: text ?? '' }] : [];
  });
  return {
    text: lines
      .filter((line) => !line.startsWith('@'))
      .join(' ')
      .trim(),
    features,
  };
}
