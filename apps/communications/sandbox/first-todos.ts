import { addDays, dayOf } from '@vandrel/core/day';
import type { Company, World } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import { dueMoment } from '../src/todos/due-day';
import type { InboxMode, KeptCommunication } from './book';

interface SampleTodo {
  title: string;
  description?: string;
  /** The number of days until the to-do is due. Negative if it is overdue. */
  dueInDays: number;
  /** A username, or the name of one of the firm's departments. */
  assignerName: string;
  /** The number of days since the to-do was completed. */
  doneDaysAgo?: number;
  isDoneMeanwhile?: boolean;
}

const chores: readonly [title: string, description?: string][] = [
  ['Count the till', 'Write down any difference, and tell Cole.'],
  ['Clean the display', 'With the blue cleaner, from top to bottom.'],
  ['Order paper bags'],
  ['Check the labels for allergens', 'New recipes are in the folder beside the oven.'],
  ['Defrost the small freezer', 'Move everything into the large one first.'],
];

/**
 * Enough to-dos for more than one page and more than one request, which holds 60. A colleague
 * completes the fifth one while the user looks at it.
 */
const shopList: readonly SampleTodo[] = [
  ...range(61).map((index): SampleTodo => {
    const [title, description] = chores[index % chores.length]!;
    const isDoneMeanwhile = index === 4;
    return {
      title: `${title}, round ${Math.floor(index / 5) + 1}`,
      description,
      dueInDays: index - 1,
      assignerName: index % 3 ? 'cbennett' : 'admin',
      isDoneMeanwhile,
    };
  }),
  ...range(7).map((index): SampleTodo => {
    const [title, description] = chores[index % chores.length]!;
    return {
      title: `${title}, in the holidays`,
      description,
      dueInDays: -3 - index,
      assignerName: 'admin',
      doneDaysAgo: 4 + index,
    };
  }),
];

const audits = range(200).map(
  (index): SampleTodo => ({
    title: `Confirm the tax rates of store ${index + 1}`,
    description: 'Compare them with the state’s letter.',
    dueInDays: index - 10,
    assignerName: 'Tax Services',
    doneDaysAgo: index % 4 === 3 ? 1 + (index % 30) : undefined,
  }),
);

interface SampleInbox {
  mode: InboxMode;
  /** The weid of an employee, or the guid of a user who doesn't work for the company. */
  recipientId: string;
  todos: readonly SampleTodo[];
}
/** The sample to-dos by company. */
const samples: Readonly<Record<string, readonly SampleInbox[]>> = {
  A10071: [
    {
      mode: 'PERSONAL',
      recipientId: 'W1000',
      todos: [
        {
          title: 'Renew your food safety training',
          description: 'The course takes two hours, and is paid time.',
          dueInDays: -1,
          assignerName: 'supervisor',
        },
        {
          title: 'Check your address for the W-2',
          description: 'It’s in your profile. Open it from the menu under your picture.',
          dueInDays: 12,
          assignerName: 'Payroll Services',
        },
        {
          title: 'Read the new oven’s manual',
          dueInDays: -8,
          assignerName: 'supervisor',
          doneDaysAgo: 9,
        },
      ],
    },
    {
      mode: 'PERSONAL',
      recipientId: 'W1002',
      todos: [
        {
          title: 'Write down the recipe of the plum cake',
          description: 'For six and for twelve.',
          dueInDays: 5,
          assignerName: 'admin',
        },
      ],
    },
    { mode: 'PERSONAL', recipientId: 'W1007', todos: shopList },
    {
      mode: 'ADMIN',
      recipientId: 'guid-admin-okafor',
      todos: [
        {
          title: 'Confirm your company’s address',
          description: 'We print it on all year-end forms.',
          dueInDays: 6,
          assignerName: 'Payroll Services',
        },
        {
          title: 'Choose who gets the tax notices',
          dueInDays: -20,
          assignerName: 'Tax Services',
          doneDaysAgo: 21,
        },
      ],
    },
  ],
  A10120: [{ mode: 'ADMIN', recipientId: 'guid-group-amsel', todos: audits }],
};

/**
 * Returns the to-dos that exist when the sandbox starts. Their recipients have already seen them.
 */
export function firstTodos(company: Company, world: World): KeptCommunication[] {
  const now = world.now();
  const today = dayOf(now, company.zone);
  const daysAgo = (days: number) => new Date(now.getTime() - days * 86_400_000).toISOString();
  // Tests can create a company with fewer employees.
  const exists = (id: string) =>
    company.people.some(({ weid }) => weid === id) || world.users.some(({ guid }) => guid === id);
  const availableSamples = (samples[company.caid] ?? []).filter(({ recipientId }) =>
    exists(recipientId),
  );
  return availableSamples.flatMap(({ mode, recipientId, todos }) =>
    todos.map(
      (
        { title, description, dueInDays, assignerName, doneDaysAgo, isDoneMeanwhile },
        index,
      ): KeptCommunication => {
        const assigner = world.users.find(({ username }) => username === assignerName);
        const recipient = world.users.find(
          ({ weid, guid }) => weid === recipientId || guid === recipientId,
        );
        return {
          id: `${recipientId}-todo-${index}`,
          commType: 'TODO',
          mode,
          recipientId,
          commContent: {
            title,
            description,
            dueDate: dueMoment(addDays(today, dueInDays)),
            firstVisibleDate: daysAgo((doneDaysAgo ?? 0) + 2 + index / 10),
          },
          interactionState: {
            readDate: daysAgo((doneDaysAgo ?? 0) + 1),
            ...(doneDaysAgo && { doneDate: daysAgo(doneDaysAgo) }),
          },
          ...(assigner ? { assignedBy: assigner.guid } : { department: assignerName }),
          ...(doneDaysAgo && { completedBy: recipient }),
          isDoneMeanwhile,
        };
      },
    ),
  );
}
