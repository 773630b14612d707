import type { Task } from '@vandrel/app-tasks/remote';
import type { Service } from '../sandbox';

const titles = ['Confirm year-end bonuses', 'Send the January schedule', 'Check new hire forms', 'Renew the food safety training'];

const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);

/** What a company has to see to. */
export function tasks(app: Service) {
  app.get('/tasks-rem/company/:caid/tasks', (context) => {
    const { world, session } = context.var;
    const caid = context.req.param('caid');
    if (!session.user.caids.includes(caid)) return context.json({ messages: [] }, 403);
    const all = world.part<Map<string, Task[]>>('tasks', () => new Map());
    if (!all.has(caid)) {
      const count = world.company(caid)?.people.length ? titles.length : 0;
      all.set(
        caid,
        titles.slice(0, count).map((title, index) => ({ id: `${caid}-${index}`, title, due: inDays(index * 3 + 1), done: false })),
      );
    }
    return context.json(all.get(caid));
  });
}
