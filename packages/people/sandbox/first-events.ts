import { addDays } from '@vandrel/core/day';
import { firstRecordDay } from '../src/codes/codes';
import type { PeopleBook } from './book';
import { addressesOf, montrealAddresses } from './facts';

/** Adds past and future changes of people, so that they exist from the start. */
export function addFirstEvents(book: PeopleBook): void {
  const { company, world, today } = book;
  const [firstPerson] = company.people;
  if (firstPerson && !company.isNew)
    book.notesOf(firstPerson.weid).push(
      {
        id: '1',
        text: 'Asked for the pay card in March.',
        author: 'Nora Okafor',
        date: addDays(today, -9),
      },
      {
        id: '2',
        text: 'Covers the early shift until spring.',
        author: 'Nora Okafor',
        date: addDays(today, -39),
      },
    );
  // There are so many requests here that administrators have to search.
  if (company.caid === 'A10120')
    for (const person of company.people.slice(460, 480))
      book.requestChange(person, person, today, { lastName: `${person.lastName} Reyes` });
  const marisol = book.find('W1000');
  const mathieu = book.find('W1003');
  const siobhan = book.find('W1014');
  const viktor = book.find('W1017');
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
