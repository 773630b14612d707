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

/**
 * The state of the drawer with a person's record. Each view has its own drawer name, with which
 * other parts of the portal open it.
 */
export class PersonController {
  view: PersonView = 'overview';
  /**
   * True if the drawer opens with a new note. Reset when the user goes to another view, so that
   * returning to the notes doesn't open a new one again.
   */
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

  /**
   * True if the view is offered. The current view always is, because it shows by itself why the
   * user has no access.
   */
  isOpen(view: PersonView): boolean {
    return view === this.view || !this.refused.value?.includes(view);
  }
  turnTo(view: PersonView): void {
    this.view = view;
    this.beginsNote = false;
  }

  private async find(context: PersonDrawerContext): Promise<PersonViewProps> {
    const [person, rights] = await Promise.all([
      personOf(context),
      rightsOf(context.ssoCaid, recordRights),
    ]);
    if (!context.hideHeaderNavigation) void this.refused.run(person.key);
    return { person, rights };
  }
}

/**
 * Returns the views that the user may not see, or for which the firm has no service. There are no
 * rights for these views, so the services have to be asked.
 */
async function refusedViews(person: PersonKey): Promise<PersonView[]> {
  const canSeeTrainings = async () =>
    (await learningService().authoritiesIn(person.ssoCaid)).VIEW_TRAININGS;
  const questions: [PersonView, Promise<unknown>][] = [
    ['onboarding', workerTasks.tasksOf(person)],
    ['trainings', canSeeTrainings()],
  ];
  const refusals = await Promise.all(
    questions.map(([, question]) => question.then((answer) => !answer, refusalReasonOf)),
  );
  return questions.flatMap(([view], index) => (refusals[index] ? [view] : []));
}
