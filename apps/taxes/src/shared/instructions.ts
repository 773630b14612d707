/** Where a word of a text leads: a tab of company settings, another application, or another site. Whoever can't open it reads the word alone. */
export type InstructionLink = { text: string } & ({ tab: 'taxes' } | { app: string } | { address: string });

export interface InstructionStep {
  /** May hold one kind of placeholder, which its words take in their order. */
  text: string;
  /** For "{{ TOOLTIP }}": a word, and what it means. */
  tooltips?: readonly { text: string; tip: string }[];
  /** For "{{ LINK }}". */
  links?: readonly InstructionLink[];
  /** For "{{ BOLD }}". */
  boldTextList?: readonly string[];
  /** Left out, it is a paragraph; true: an item with a bullet, false: with a number. */
  unordered?: boolean;
  /** The next one follows closely. */
  disableSpacing?: boolean;
  /** Below it. */
  steps?: readonly InstructionStep[];
}

/** A piece of a text: as it stands, or a word with something to it. */
export type Piece = string | { text: string; tip: string } | InstructionLink | { bold: string };

/** The text with its words in place. It has one kind of them; the first that it has words for counts. */
export function piecesOf({ text, tooltips = [], links = [], boldTextList = [] }: InstructionStep, deadline: string): Piece[] {
  const dates = text.split('{{ OTL_DEADLINE_DATE }}').slice(1);
  const kinds: readonly (readonly [placeholder: string, words: readonly Piece[]])[] = [
    ['{{ TOOLTIP }}', tooltips],
    ['{{ LINK }}', links],
    ['{{ BOLD }}', boldTextList.map((bold) => ({ bold }))],
    ['{{ OTL_DEADLINE_DATE }}', dates.map(() => deadline)],
  ];
  const [placeholder, words] = kinds.find(([one, words]) => text.includes(one) && words.length > 0) ?? [];
  if (!placeholder) return [text];
  return text.split(placeholder).flatMap((part, at) => (at === 0 ? [part] : [words![at - 1] ?? placeholder, part]));
}

const tags = new Map([
  [undefined, 'div'],
  [true, 'ul'],
  [false, 'ol'],
] as const);

/** Neighbours of one kind stand together: paragraphs, or a list. */
export function stepGroupsOf(steps: readonly InstructionStep[]): { tag: 'div' | 'ul' | 'ol'; steps: InstructionStep[] }[] {
  const runs: { tag: 'div' | 'ul' | 'ol'; steps: InstructionStep[] }[] = [];
  for (const step of steps) {
    const tag = tags.get(step.unordered)!;
    const last = runs.at(-1);
    if (last?.tag === tag) last.steps.push(step);
    else runs.push({ tag, steps: [step] });
  }
  return runs;
}
