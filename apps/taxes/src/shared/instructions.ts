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
  const deadlineCount = text.split('{{ OTL_DEADLINE_DATE }}').length - 1;
  const kinds: readonly { placeholder: string; values: readonly Piece[] }[] = [
    { placeholder: '{{ TOOLTIP }}', values: tooltips },
    { placeholder: '{{ LINK }}', values: links },
    { placeholder: '{{ BOLD }}', values: boldTextList.map((bold) => ({ bold })) },
    { placeholder: '{{ OTL_DEADLINE_DATE }}', values: Array(deadlineCount).fill(deadline) },
  ];
  const kind = kinds.find(
    ({ placeholder, values }) => text.includes(placeholder) && values.length > 0,
  );
  if (!kind) return [text];
  const { placeholder, values } = kind;
  const [firstPart, ...otherParts] = text.split(placeholder);
  return [firstPart!, ...otherParts.flatMap((part, index) => [values[index] ?? placeholder, part])];
}

const tags = new Map([
  [undefined, 'div'],
  [true, 'ul'],
  [false, 'ol'],
] as const);

interface StepGroup {
  tag: 'div' | 'ul' | 'ol';
  steps: InstructionStep[];
}

/** Groups consecutive steps that belong to the same list. */
export function stepGroupsOf(steps: readonly InstructionStep[]): StepGroup[] {
  const groups: StepGroup[] = [];
  for (const step of steps) {
    const tag = tags.get(step.unordered)!;
    const lastGroup = groups.at(-1);
    if (lastGroup?.tag === tag) lastGroup.steps.push(step);
    else groups.push({ tag, steps: [step] });
  }
  return groups;
}
