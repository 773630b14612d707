import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { PERSON_OVERVIEW_DRAWER } from '@vandrel/framework/kit/person-breadcrumb';
import { findScreen } from '@vandrel/framework/manifests';
import type { PersonKey } from '../person/person';

/** The views of a person's record, and the drawer that opens each of them. */
export const personDrawers = {
  overview: PERSON_OVERVIEW_DRAWER,
  pay: 'vandrel.app.party.adminPartyDrawer.payDrawer',
  notes: 'vandrel.app.party.adminPartyDrawer.notesDrawer',
  onboarding: 'vandrel.app.party.adminPartyDrawer.onboardingTasksDrawer',
  trainings: 'LmsLearnerTranscriptDrawer',
} as const;
export type PersonView = keyof typeof personDrawers;

/** The person whom a drawer shows. The drawer loads missing values itself. */
export type PersonDrawerContext = Pick<PersonKey, 'ssoCaid' | 'weid'> &
  Partial<PersonKey> & {
    /** Hides the links to the other views. Used where the user goes from one person to the next. */
    hideHeaderNavigation?: boolean;
    /** Opens the notes with a new, empty note. */
    addNoteClicked?: boolean;
  };

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    [PERSON_OVERVIEW_DRAWER]: PersonDrawerContext;
    'vandrel.app.party.adminPartyDrawer.payDrawer': PersonDrawerContext;
    'vandrel.app.party.adminPartyDrawer.notesDrawer': PersonDrawerContext;
    'vandrel.app.party.adminPartyDrawer.onboardingTasksDrawer': PersonDrawerContext;
    LmsLearnerTranscriptDrawer: PersonDrawerContext;
  }
}

/**
 * Returns whether people's records can be opened. Not every portal has them, so check this before
 * showing a link.
 */
export const canOpenPerson = (): boolean =>
  findScreen('drawers', personDrawers.overview) !== undefined;

/** Opens a person's record above the current drawer, which is visible again afterwards. */
export function openPerson(
  person: PersonDrawerContext,
  view: PersonView = 'overview',
): Promise<void> {
  const drawers = inject(DrawerManager);
  return drawers.pushDrawer(
    personDrawers[view],
    drawers.getCurrentDrawerDirectiveId() ?? 'appDrawer',
    { incomingDrawerContext: person },
  );
}
