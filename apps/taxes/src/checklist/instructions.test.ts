import { expect, test } from 'vitest';
import { type InstructionStep, piecesOf, stepGroupsOf } from '../shared/instructions';
import { en } from './content/en';
import { es } from './content/es';

const tip = { text: 'EIN', tip: 'Nine digits' };
const link = { text: 'your taxes', tab: 'taxes' } as const;

test.each<[string, Omit<InstructionStep, 'text'>, unknown[]]>([
  [
    'Your {{ TOOLTIP }} and {{ LINK }}.',
    { tooltips: [tip], links: [link] },
    ['Your ', tip, ' and {{ LINK }}.'],
  ],
  [
    'Open {{ LINK }} by {{ OTL_DEADLINE_DATE }}.',
    { links: [] },
    ['Open {{ LINK }} by ', 'May 1', '.'],
  ],
  ['Open {{ LINK }}.', {}, ['Open {{ LINK }}.']],
  [
    '{{ BOLD }}, {{ BOLD }}',
    { boldTextList: ['One'] },
    ['', { bold: 'One' }, ', ', '{{ BOLD }}', ''],
  ],
])('Fills in the placeholders of an instruction: %s', (text, words, pieces) => {
  expect(piecesOf({ text, ...words }, 'May 1')).toEqual(pieces);
});

test('Consecutive steps of the same kind form one list, and another kind starts a new one', () => {
  const kinds = [undefined, false, false, undefined, true, false];
  const groups = stepGroupsOf(kinds.map((unordered, index) => ({ text: `${index}`, unordered })));
  expect(groups.map(({ tag, steps }) => [tag, steps.map(({ text }) => text).join()])).toEqual([
    ['div', '0'],
    ['ol', '1,2'],
    ['div', '3'],
    ['ul', '4'],
    ['ol', '5'],
  ]);
});

test('Every placeholder in the instructions has a text, in both languages', () => {
  const withNestedSteps = (steps: readonly InstructionStep[]): InstructionStep[] =>
    steps.flatMap((step) => [step, ...withNestedSteps(step.steps ?? [])]);
  for (const content of [en, es]) {
    const sections = Object.values(content).flatMap(({ instructions }) => instructions);
    const allSteps = sections.flatMap(({ steps }) => withNestedSteps(steps));
    const pieces = allSteps.flatMap((step) => piecesOf(step, 'May 1'));
    expect(pieces.filter((piece) => typeof piece === 'string' && piece.includes('{{'))).toEqual([]);
  }
});
