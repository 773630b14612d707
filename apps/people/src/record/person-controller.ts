import { DrawerBase } from '@vandrel/framework/drawer-base';
import { refusalReasonOf } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { loadRights } from '@vandrel/framework/rights';
import { loadPerson } from '@vandrel/people/client';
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
  opensNewNote = false;
  readonly drawer = new DrawerBase<PersonDrawerContext>();
  readonly load = new Load((context: PersonDrawerContext) => this.loadPerson(context));
  private readonly refusedViews = new Load(loadRefusedViews);

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    const views = Object.keys(personDrawers) as PersonView[];
    const init = () => {
      const context = this.drawer.context!;
      this.view = views.find((view) => personDrawers[view] === id) ?? 'overview';
      this.opensNewNote = context.addNoteClicked ?? false;
      void this.load.clearAndLoad(context);
    };
    void this.drawer.register(this, { id, init });
    return [this.load.end, this.refusedViews.end, onPersonChange(() => void this.load.reload())];
  }

  /**
   * True if the view has a tab. The current view always has one, because it shows by itself why the
   * user has no access.
   */
  isOffered(view: PersonView): boolean {
    return view === this.view || !this.refusedViews.value?.includes(view);
  }
  turnTo(view: PersonView): void {
    this.view = view;
    this.opensNewNote = false;
  }

  private async loadPerson(context: PersonDrawerContext): Promise<PersonViewProps> {
    const [person, rights] = await Promise.all([
      loadPerson(context),
      loadRights(context.ssoCaid, recordRights),
    ]);
    if (!context.hideHeaderNavigation) void this.refusedViews.clearAndLoad(person.key);
    return { person, rights };
  }
}

/**
 * Returns the views that the user may not see, or for which the firm has no service. There are no
 * rights for these views, so the services have to be asked.
 */
async function loadRefusedViews(person: PersonKey): Promise<PersonView[]> {
  const canSeeTrainings = async () => {
    const authorities = await learningService().authoritiesIn(person.ssoCaid);
    return authorities.VIEW_TRAININGS;
  };
  const [areTasksRefused, areTrainingsRefused] = await Promise.all([
    isRefused(workerTasks.tasksOf(person)),
    isRefused(canSeeTrainings()),
  ]);
  const refused: PersonView[] = [];
  if (areTasksRefused) refused.push('onboarding');
  if (areTrainingsRefused) refused.push('trainings');
  return refused;
}

/** After another error, such as a lost connection, the view is offered. It can be loaded again. */
async function isRefused(answer: Promise<unknown>): Promise<boolean> {
  try {
    return !(await answer);
  } catch (error) {
    return refusalReasonOf(error) !== undefined;
  }
}
