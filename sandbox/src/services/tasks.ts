import type { Person, Task } from '@vandrel/app-tasks/remote';
import { fieldsOf, reply } from '../remote-object';
import type { Service } from '../sandbox';
import { type World, worksFor } from '../world';

const titles = ['Confirm year-end bonuses', 'Send the January schedule', 'Check new hire forms', 'Renew the food safety training'];
const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);

const personOf = (world: World, caid: string, weid?: string): Person | undefined =>
  peopleOf(world, caid).find((person) => person.weid === weid);
const peopleOf = (world: World, caid: string): Person[] =>
  (world.company(caid)?.people ?? []).map(({ weid, firstName, lastName }) => ({ weid, name: `${firstName} ${lastName}` }));

function tasksOf(world: World, caid: string): Task[] {
  const all = world.part('tasks', () => new Map<string, Task[]>());
  if (!all.has(caid)) {
    const people = peopleOf(world, caid);
    const first = people.length > 0 ? titles : [];
    all.set(
      caid,
      first.map((title, index) => ({
        id: `${caid}-${index}`,
        title,
        due: inDays(index * 3 + 1),
        assignee: people[index],
        note: '',
        done: false,
      })),
    );
  }
  return all.get(caid)!;
}

const refusal = (messageText: string) => reply(null, [{ messageId: 'TASK_REFUSED', messageText, status: 'ERROR' }]);

/** What a company has to see to. */
export function tasks(app: Service) {
  app.use('/tasks-rem/company/:caid/*', async (context, next) => {
    if (!worksFor(context.var.session.user, context.req.param('caid'))) return context.json({ messages: [] }, 403);
    await next();
  });
  app.get('/tasks-rem/company/:caid/tasks', (context) => context.json(tasksOf(context.var.world, context.req.param('caid'))));
  app.get('/tasks-rem/company/:caid/people', (context) => context.json(peopleOf(context.var.world, context.req.param('caid'))));

  app.post('/tasks-rem/do/json/taskRemote/:operation', async (context) => {
    const { world, session } = context.var;
    const { caid, task } = fieldsOf(await context.req.json());
    if (!worksFor(session.user, caid)) return context.json({ messages: [] }, 403);
    const all = tasksOf(world, caid);
    const index = all.findIndex((one) => one.id === task.id);
    if (context.req.param('operation') === 'deleteTask') {
      if (index >= 0) all.splice(index, 1);
      return context.json(reply(true));
    }
    const refuse = (en: string, es: string) => context.json(refusal(context.req.header('accept-language')?.startsWith('es') ? es : en));
    const { assigneeWeid, ...fields } = task;
    const title = String(fields.title).trim();
    if (all.some((one, at) => at !== index && one.title.toLowerCase() === title.toLowerCase())) {
      return refuse(`There is already a task “${title}”.`, `Ya hay una tarea «${title}».`);
    }
    if (!fields.done && fields.due < inDays(0))
      return refuse('Choose a day that is still to come.', 'Elija un día que aún no haya pasado.');
    const saved = { ...fields, id: task.id ?? crypto.randomUUID(), title, assignee: personOf(world, caid, assigneeWeid) };
    all.splice(index < 0 ? all.length : index, 1, saved);
    return context.json(reply(true));
  });
}
