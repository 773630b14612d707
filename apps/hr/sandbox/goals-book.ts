import { addDays, type Day } from '@vandrel/core/day';
import type { Company, Person, User, World } from '@vandrel/sandbox/world';
import { remove } from 'es-toolkit';
import type { Goal } from '../src/data/goals';
import type { NoteTag } from '../src/data/notes';
import type { StoredFile } from './notes-files';

export interface KeptComment {
  id: string;
  text: string;
  author: User;
  createdAt: Date;
  requestId?: string;
}
export interface KeptGoal extends Pick<Goal, 'title' | 'description' | 'startDate' | 'endDate'> {
  id: string;
  subject: Person;
  author: User;
  tags: NoteTag[];
  createdAt: Date;
  changedAt?: Date;
  /**
   * The goal has only its required fields, because the service may leave out all others. The first
   * change ends this.
   */
  isBare?: boolean;
  completedOn?: Day;
  file?: StoredFile;
  comments: KeptComment[];
  requestId?: string;
}

export class GoalBook {
  readonly goals: KeptGoal[] = [];
  private lastId = 0;

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    if (company.caid === 'A10071') this.begin();
  }

  get people() {
    return this.world.book('people', this.company);
  }

  newId(): string {
    this.lastId += 1;
    return `G${this.company.clientId}-${this.lastId}`;
  }
  add(goal: Omit<KeptGoal, 'id' | 'comments'>): KeptGoal {
    const kept: KeptGoal = { ...goal, id: this.newId(), comments: [] };
    this.goals.push(kept);
    return kept;
  }
  remove(goal: KeptGoal): void {
    remove(this.goals, (one) => one === goal);
  }

  private begin(): void {
    const { people, world } = this;
    const { today } = people;
    const userOf = (username: string) => world.users.find((one) => one.username === username)!;
    const supervisor = userOf('supervisor');
    const employee = userOf('employee');
    const subject = people.find(employee.weid);
    if (!subject) return;
    const set = { subject, author: supervisor, description: '' };
    const timeDaysAgo = (days: number) => new Date(world.now().getTime() - days * 86_400_000);
    this.add({
      ...set,
      title: 'Bake the spring menu alone',
      startDate: addDays(today, -120),
      endDate: addDays(today, -30),
      tags: ['Training'],
      createdAt: timeDaysAgo(120),
      completedOn: addDays(today, -34),
    });
    this.add({
      ...set,
      author: employee,
      title: 'Learn to plan shifts',
      startDate: addDays(today, -20),
      tags: ['Career'],
      createdAt: timeDaysAgo(20),
      isBare: true,
    });
    const { comments } = this.add({
      ...set,
      title: 'Show Elio the sourdough',
      description: 'From feeding the starter to baking, so he can do it on his own.',
      startDate: addDays(today, -14),
      endDate: addDays(today, 30),
      tags: ['Goals', 'Training'],
      createdAt: timeDaysAgo(14),
    });
    comments.push({
      id: this.newId(),
      text: 'He baked his first batch.',
      author: employee,
      createdAt: timeDaysAgo(3),
    });
  }
}
