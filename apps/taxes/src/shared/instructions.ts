/**
 * A link within an instruction. It opens a tab of the company settings, another application, or
 * another site. If the user can't open it, the text is shown without a link.
 */
export type InstructionLink = { text: string } & (
  | { tab: 'taxes' }
  | { app: string }
  | { address: string }
);

export interface InstructionStep {
  /** Can contain placeholders of one kind. They are replaced in their order by the values below. */
  text: string;
  /** The values for "{{ TOOLTIP }}": a word and its explanation. */
  tooltips?: readonly { text: string; tip: string }[];
  /** The values for "{{ LINK }}". */
  links?: readonly InstructionLink[];
  /** The values for "{{ BOLD }}". */
  boldTextList?: readonly string[];
  /** `true` for a bulleted list item, `false` for a numbered one. Missing for a paragraph. */
  unordered?: boolean;
  /** True if there is no space before the next step. */
  disableSpacing?: boolean;
  /** The steps of a nested list. */
  steps?: readonly InstructionStep[];
}

/** A part of an instruction: plain text, or a word with an explanation, a link or bold type. */
export type Piece = string | { text: string; tip: string } | InstructionLink | { bold: string };

/**
 * Splits an instruction into its parts and replaces the placeholders. Only the first kind of
 * placeholder that has values is replaced.
 */
export function piecesOf(
  { text, tooltips = [], links = [], boldTextList = [] }: InstructionStep,
  deadline: string,
): Piece[] {
  const dates = text.split('{{ OTL_DEADLINE_DATE }}').slice(1);
  const kinds: readonly (readonly [placeholder: string, words: readonly Piece[]])[] = [
    ['{{ TOOLTIP }}', tooltips],
    ['{{ LINK }}', links],
    ['{{ BOLD }}', boldTextList.map((bold) => ({ bold }))],
    ['{{ OTL_DEADLINE_DATE }}', dates.map(() => deadline)],
  ];
  const [placeholder, words] =
    kinds.find(([one, words]) => text.includes(one) && words.length > 0) ?? [];
  if (!placeholder) return [text];
  return text
    .split(placeholder)
    .flatMap((part, index) => (index === 0 ? [part] : [words![index - 1] ?? placeholder, part]));
}

const tags = new Map([
  [undefined, 'div'],
  [true, 'ul'],
  [false, 'ol'],
] as const);

export function stepGroupsOf(
  steps: readonly InstructionStep[],
): { tag: 'div' | 'ul' | 'ol'; steps: InstructionStep[] }[] {
  const runs: { tag: 'div' | 'ul' | 'ol'; steps: InstructionStep[] }[] = [];
  for (const step of steps) {
    const tag = tags.get(step.unordered)!;
    const last = runs.at(-1);
    if (last?.tag === tag) last.steps.push(step);
    else runs.push({ tag, steps: [step] });
  }
  return runs;
}
