import { type Asked, area } from '@vandrel/sandbox/area';
import { reply } from '@vandrel/sandbox/remote-object';
import type { Company, World } from '@vandrel/sandbox/world';
import type { Person, Task } from '../src/remote';

declare module '@vandrel/sandbox/world' {
  interface Books {
    tasks: Task[];
  }
}

const titles = ['Confirm year-end bonuses', 'Send the January schedule', 'Check new hire forms', 'Renew the food safety training'];
const longest = { title: 200, note: 2000 };
const dayIn = (world: World, days: number) => new Date(world.now().getTime() + days * 86_400_000).toISOString().slice(0, 10);

const peopleOf = ({ people }: Company): Person[] =>
  people.map(({ weid, firstName, lastName }) => ({ weid, name: `${firstName} ${lastName}` }));

function firstTasks(company: Company, world: World): Task[] {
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

function refusalOf({ book, world, language }: Asked<'tasks'>, { id, title, note, done, due }: Task): string | undefined {
  const inLanguage = (en: string, es: string) => (language === 'es' ? es : en);
  if (title.length > longest.title) {
    return inLanguage(
      `Enter a task of up to ${longest.title} characters.`,
      `Ingrese una tarea de ${longest.title} caracteres como máximo.`,
    );
  }
  if (note.length > longest.note) {
    return inLanguage(`Enter a note of up to ${longest.note} characters.`, `Ingrese una nota de ${longest.note} caracteres como máximo.`);
  }
  if (book.some((one) => one.id !== id && one.title.toLowerCase() === title.toLowerCase()))
    return inLanguage(`There’s already a task named “${title}”.`, `Ya hay una tarea “${title}”.`);
  if (!done && due < dayIn(world, 0)) return inLanguage('Choose a date that hasn’t passed yet.', 'Elija una fecha que aún no haya pasado.');
  return undefined;
}

/** What a company has to see to. */
export const tasks = area('tasks', {
  book: firstTasks,
  routes: {
    'GET /tasks-rem/company/:caid/tasks': ({ book }) => book,
    'GET /tasks-rem/company/:caid/people': ({ company }) => peopleOf(company),
    'POST /tasks-rem/do/json/taskRemote/saveTask': (asked) => {
      const { company, book, body } = asked;
      const { assigneeWeid, ...fields } = body.task;
      const task: Task = { ...fields, title: String(fields.title).trim(), note: String(fields.note ?? '') };
      // Its first answer was lost.
      const known = book.find(({ requestId }) => requestId !== undefined && requestId === task.requestId);
      if (known && !task.id) return known;
      const messageText = refusalOf(asked, task);
      if (messageText) return Response.json(reply(null, [{ messageId: 'TASK_REFUSED', messageText, status: 'ERROR' }]));
      const at = book.findIndex(({ id }) => id === task.id);
      const assignee = peopleOf(company).find(({ weid }) => weid === assigneeWeid);
      const saved = { ...task, id: task.id ?? crypto.randomUUID(), assignee };
      book.splice(at < 0 ? book.length : at, 1, saved);
      return saved;
    },
    'POST /tasks-rem/do/json/taskRemote/deleteTask': ({ book, body }) => {
      const at = book.findIndex(({ id }) => id === body.task.id);
      if (at >= 0) book.splice(at, 1);
      return body.task;
    },
  },
  applications: [
    {
      id: 'TASKS',
      name: 'Tasks',
      es: 'Tareas',
      modes: ['admin', 'applications', 'support'],
      displaySequence: 40,
      systemAppCode: 'TSK',
      multiSelect: 'CLIENT_SEARCH',
      icon: 'tasks',
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
    },
  ],
  registry: { drawers: { 'vandrel.app.tasks.drawer.task': {} } },
});
