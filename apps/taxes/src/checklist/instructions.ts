import type { InstructionLink, InstructionStep } from './content/content';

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
export function runsOf(steps: readonly InstructionStep[]): { tag: 'div' | 'ul' | 'ol'; steps: InstructionStep[] }[] {
  const runs: { tag: 'div' | 'ul' | 'ol'; steps: InstructionStep[] }[] = [];
  for (const step of steps) {
    const tag = tags.get(step.unordered)!;
    const last = runs.at(-1);
    if (last?.tag === tag) last.steps.push(step);
    else runs.push({ tag, steps: [step] });
  }
  return runs;
}
