import { type Asked, area } from '@vandrel/sandbox/area';
import { reply } from '@vandrel/sandbox/remote-object';
import type { Company, World } from '@vandrel/sandbox/world';
import type { Errand, Person } from '../src/remote';

declare module '@vandrel/sandbox/world' {
  interface Books {
    errands: Errand[];
  }
}

const titles = ['Confirm year-end bonuses', 'Send the January schedule', 'Check new hire forms', 'Renew the food safety training'];
const longest = { title: 200, note: 2000 };
const dayIn = (world: World, days: number) => new Date(world.now().getTime() + days * 86_400_000).toISOString().slice(0, 10);

const peopleOf = ({ people }: Company): Person[] =>
  people.map(({ weid, firstName, lastName }) => ({ weid, name: `${firstName} ${lastName}` }));

function firstErrands(company: Company, world: World): Errand[] {
  const people = peopleOf(company);
  return (people.length > 0 ? titles : []).map((title, index) => ({
    id: `${company.caid}-${index}`,
    title,
    due: dayIn(world, index * 3 + 1),
    assignee: people[index],
    note: '',
    done: false,
  }));
}

function refusalOf({ book, world, language }: Asked<'errands'>, { id, title, note, done, due }: Errand): string | undefined {
  const inLanguage = (en: string, es: string) => (language === 'es' ? es : en);
  if (title.length > longest.title) {
    return inLanguage(
      `Enter an errand of up to ${longest.title} characters.`,
      `Ingrese un encargo de ${longest.title} caracteres como máximo.`,
    );
  }
  if (note.length > longest.note) {
    return inLanguage(`Enter a note of up to ${longest.note} characters.`, `Ingrese una nota de ${longest.note} caracteres como máximo.`);
  }
  if (book.some((one) => one.id !== id && one.title.toLowerCase() === title.toLowerCase()))
    return inLanguage(`There’s already an errand named “${title}”.`, `Ya hay un encargo “${title}”.`);
  if (!done && due < dayIn(world, 0)) return inLanguage('Choose a date that hasn’t passed yet.', 'Elija una fecha que aún no haya pasado.');
  return undefined;
}

/** What a company has to see to. */
export const errands = area('errands', {
  book: firstErrands,
  routes: {
    'GET /errands-rem/company/:caid/errands': ({ book }) => book,
    'GET /errands-rem/company/:caid/people': ({ company }) => peopleOf(company),
    'POST /errands-rem/do/json/errandRemote/saveErrand': (asked) => {
      const { company, book, body } = asked;
      const { assigneeWeid, ...fields } = body.errand;
      const errand: Errand = { ...fields, title: String(fields.title).trim(), note: String(fields.note ?? '') };
      // Its first answer was lost.
      const known = book.find(({ requestId }) => requestId !== undefined && requestId === errand.requestId);
      if (known && !errand.id) return known;
      const messageText = refusalOf(asked, errand);
      if (messageText) return Response.json(reply(null, [{ messageId: 'ERRAND_REFUSED', messageText, status: 'ERROR' }]));
      const at = book.findIndex(({ id }) => id === errand.id);
      const assignee = peopleOf(company).find(({ weid }) => weid === assigneeWeid);
      const saved = { ...errand, id: errand.id ?? crypto.randomUUID(), assignee };
      book.splice(at < 0 ? book.length : at, 1, saved);
      return saved;
    },
    'POST /errands-rem/do/json/errandRemote/deleteErrand': ({ book, body }) => {
      const at = book.findIndex(({ id }) => id === body.errand.id);
      if (at >= 0) book.splice(at, 1);
      return body.errand;
    },
  },
  applications: [
    {
      id: 'ERRANDS',
      name: 'Errands',
      es: 'Encargos',
      modes: ['admin', 'applications', 'support'],
      // Not in the navigation: the built portal has no screen for it. Leave this out of yours.
      isHidden: true,
      multiSelect: 'CLIENT_SEARCH',
      icon: 'tasks',
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
    },
  ],
});
