import { expect, test } from 'vitest';
import { type InstructionStep, piecesOf } from '../../shared/instructions';
import type { RegistrationContent } from './content';
import { en } from './en';
import { es } from './es';

const named = {
  agencyName: 'Ohio Department of Taxation',
  numberName: 'number',
  stateName: 'Ohio',
};
const stepsIn = ({ agencies, register, lookUp, middesk }: RegistrationContent) => [
  ...Object.values(agencies).flatMap(({ registration, lookUp = [] }) => [
    ...(registration?.steps ?? []),
    ...lookUp.flatMap(({ steps }) => steps),
  ]),
  ...register(named).steps,
  ...lookUp(named).flatMap(({ steps }) => steps),
  ...middesk('https://middesk.example'),
];

test('Both languages have the same links, and every placeholder has a text', () => {
  const english = stepsIn(en);
  const spanish = stepsIn(es);
  const addressesIn = (steps: readonly InstructionStep[]) =>
    steps.flatMap(({ links = [] }) => links.map((link) => 'address' in link && link.address));
  expect(addressesIn(spanish)).toEqual(addressesIn(english));
  const pieces = [...english, ...spanish].flatMap((step) => piecesOf(step, ''));
  expect(pieces.filter((piece) => typeof piece === 'string' && piece.includes('{{'))).toEqual([]);
});
