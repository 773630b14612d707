import { DrawerBase } from '@vandrel/framework/drawer-base';
import { refusalReasonOf } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { rightsOf } from '@vandrel/framework/rights';
import { personOf } from '@vandrel/people/client';
import { type PersonDrawerContext, type PersonView, personDrawers } from '@vandrel/people/drawers';
import type { PersonKey } from '@vandrel/people/person';
import { workerTasks } from '@vandrel/people/tasks';
import { onPersonChange } from '../data/people-service';
import { learningService } from '../learning/learning-service';
import type { PersonViewProps } from '../person/person-view-props';
import { recordRights } from '../person/rights';

/** Somebody's record. Each of its views has a drawer of its own name, by which others open it. */
export class PersonController {
  view: PersonView = 'overview';
  /** Only as it opens: whoever comes back to the notes wants to read them. */
  beginsNote = false;
  readonly drawer = new DrawerBase<PersonDrawerContext>();
  readonly load = new Load((context: PersonDrawerContext) => this.find(context));
  private readonly refused = new Load(refusedViews);

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    const views = Object.keys(personDrawers) as PersonView[];
    const init = () => {
      const context = this.drawer.context!;
      this.view = views.find((view) => personDrawers[view] === id) ?? 'overview';
      this.beginsNote = context.addNoteClicked ?? false;
      void this.load.run(context);
    };
    void this.drawer.register(this, { id, init });
    return [this.load.end, this.refused.end, onPersonChange(() => void this.load.again())];
  }

  /** A view that others have opened says itself why it is closed. */
  isOpen(view: PersonView): boolean {
    return view === this.view || !this.refused.value?.includes(view);
  }
  turnTo(view: PersonView): void {
    this.view = view;
    this.beginsNote = false;
  }

  private async find(context: PersonDrawerContext): Promise<PersonViewProps> {
    const [person, rights] = await Promise.all([personOf(context), rightsOf(context.ssoCaid, recordRights)]);
    if (!context.hideHeaderNavigation) void this.refused.run(person.key);
    return { person, rights };
  }
}

/** What the user may not see of somebody, or what the firm has no service for. No right tells: only the services do. */
async function refusedViews(person: PersonKey): Promise<PersonView[]> {
  const canSeeTrainings = async () => (await learningService().authoritiesIn(person.ssoCaid)).VIEW_TRAININGS;
  const questions: [PersonView, Promise<unknown>][] = [
    ['onboarding', workerTasks.tasksOf(person)],
    ['trainings', canSeeTrainings()],
  ];
  const refusals = await Promise.all(questions.map(([, question]) => question.then((answer) => !answer, refusalReasonOf)));
  return questions.flatMap(([view], at) => (refusals[at] ? [view] : []));
}
