import { expect, test } from 'vitest';
import { toldApart } from './records';

test('namesakes have their number behind their name, and nobody else has', () => {
  const person = (UserID: number, FirstName: string, LastName: string, EmpIdentifier = `${100 + UserID}`) => ({
    UserID,
    FirstName,
    LastName,
    EmpIdentifier,
  });
  const all = [
    person(1, 'Luca', 'Haas'),
    person(2, 'LUCA ', 'Haas'),
    person(3, 'Ana', 'Ruiz'),
    person(3, 'Ana', 'Ruiz'),
    person(4, 'luca', 'haas', ''),
  ];
  expect(toldApart(all).map(({ FirstName }) => FirstName)).toEqual(['Luca (101)', 'LUCA (102)', 'Ana', 'Ana', 'luca']);
});
