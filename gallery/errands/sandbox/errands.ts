import { addDays } from '@vandrel/core/day';
import { area, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { createRefuseWith, pairedRefusalTranslator } from '@vandrel/sandbox/refusals';
import type { Company } from '@vandrel/sandbox/world';
import { remove } from 'es-toolkit';
import type { Errand, ErrandForm, Person } from '../src/errand-service';

declare module '@vandrel/sandbox/world' {
  interface Books {
    errands: (Errand & { requestId?: string })[];
  }
}

const refuseWith = createRefuseWith(
  pairedRefusalTranslator({
    ERRAND_TAKEN: ['There’s already an errand named “{0}”.', 'Ya hay un encargo “{0}”.'],
    ERRAND_PAST: [
      'Choose a date that hasn’t passed yet.',
      'Elija una fecha que aún no haya pasado.',
    ],
  }),
);

const titles = [
  'Confirm year-end bonuses',
  'Send the January schedule',
  'Check new hire forms',
  'Renew the food safety training',
];

const peopleOf = ({ people }: Company): Person[] =>
  people.map(({ weid, firstName, lastName }) => ({ id: weid, name: `${firstName} ${lastName}` }));

function firstErrands(company: Company): Errand[] {
  const people = peopleOf(company);
  if (people.length === 0) return [];
  return titles.map((title, index) => ({
    id: `${company.caid}-${index}`,
    title,
    due: addDays(company.today, index * 3 + 1),
    assignee: people[index],
    note: '',
    done: false,
  }));
}

/** Returns the errand from a request after checking it. */
function formIn(asked: SandboxRequest<'errands'>): ErrandForm {
  const { body, book, company, parameters } = asked;
  const { due, note = '', done = false }: ErrandForm = body;
  const title = String(body.title).trim();
  const isTaken = book.some(
    (one) => one.id !== parameters['id'] && one.title.toLowerCase() === title.toLowerCase(),
  );
  if (isTaken) refuseWith({ id: 'ERRAND_TAKEN', args: [title] }, asked);
  if (!done && due < company.today) refuseWith('ERRAND_PAST', asked);
  return {
    title,
    due,
    note,
    done,
    assignee: peopleOf(company).find(({ id }) => id === body.assignee?.id),
  };
}

export const errands = area('errands', {
  book: firstErrands,
  routes: {
    'GET /errands-rem/company/:caid/errands': ({ book }) => book,
    'GET /errands-rem/company/:caid/people': ({ company }) => peopleOf(company),
    'POST /errands-rem/company/:caid/errands': (asked) => {
      const { book, body } = asked;
      const existing = findByRequestId(asked, body.requestId, book, ({ requestId }) => requestId);
      if (existing) return existing;
      const errand = { ...formIn(asked), id: crypto.randomUUID(), requestId: body.requestId };
      book.push(errand);
      return errand;
    },
    'PUT /errands-rem/company/:caid/errands/:id': (asked) => {
      const errand = asked.book.find(({ id }) => id === asked.parameters['id']) ?? refuse(404);
      return Object.assign(errand, formIn(asked));
    },
    'DELETE /errands-rem/company/:caid/errands/:id': ({ book, parameters }) =>
      void remove(book, ({ id }) => id === parameters['id']),
  },
  // The firm's own services may not have this field.
  sandboxOnly: ['requestId'],
  applications: [
    {
      id: 'ERRANDS',
      name: 'Errands',
      es: 'Encargos',
      // Hides the application from the navigation, because the built portal has no page for it.
      // Leave this line out in your own application.
      isHidden: true,
      icon: 'tasks',
      modes: ['admin', 'applications', 'support'],
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
      // Staff have to choose a client before they can open the application.
      multiSelect: 'CLIENT_SEARCH',
    },
  ],
});
