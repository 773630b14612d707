import { addDays } from '@vandrel/core/day';
import { firstRecordDay } from '../src/codes/codes';
import type { PeopleBook } from './book';
import { addressesOf, montrealAddresses } from './facts';

/** Adds past and future changes of people, so that they exist from the start. */
export function addFirstEvents(book: PeopleBook): void {
  const { company, world, today } = book;
  for (const [at, text] of [
    'Asked for the pay card in March.',
    'Covers the early shift until spring.',
  ].entries()) {
    const note = {
      id: `${at + 1}`,
      text,
      author: 'Nora Okafor',
      date: addDays(today, -9 - at * 30),
    };
    if (company.people[0] && !company.isNew) book.notesOf(company.people[0].weid).push(note);
  }
  // There are so many requests here that administrators have to search.
  if (company.caid === 'A10120')
    for (const person of company.people.slice(460, 480))
      book.requestChange(person, person, today, { lastName: `${person.lastName} Reyes` });
  const [marisol, mathieu, siobhan, viktor] = ['W1000', 'W1003', 'W1014', 'W1017'].map((weid) =>
    book.find(weid),
  );
  // These people work in the bakery, but a test may have removed them.
  if (!marisol || !mathieu || !siobhan || !viktor) return;
  const { lastName } = marisol;
  book.rename(marisol, firstRecordDay, { lastName: 'Ibarra' });
  book.rename(marisol, addDays(today, -380), { lastName });
  book
    .historyOf(marisol)
    .change(addDays(today, -700), { addresses: addressesOf(company, marisol, 1) })
    .change(addDays(today, 30), { addresses: addressesOf(company, marisol, 2) });

  const { companyName } = viktor;
  book.rename(viktor, firstRecordDay, { companyName: 'Rosenthal & Sons' });
  book.rename(viktor, addDays(today, -410), { companyName });

  book
    .historyOf(mathieu)
    .change(firstRecordDay, { addresses: montrealAddresses })
    .change(addDays(today, -620), { addresses: addressesOf(company, mathieu) });

  const supervisor = world.users.find(({ username }) => username === 'supervisor')!;
  book.requestChange(siobhan, supervisor, addDays(today, -2), { lastName: 'O’Keeffe Byrne' });
}
