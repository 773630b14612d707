import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { PERSON_OVERVIEW_DRAWER } from '@vandrel/framework/kit/person-breadcrumb';
import { findScreen } from '@vandrel/framework/manifests';
import type { PersonKey } from '../person/person';

/** The views of a person, each by the drawer that begins with it. */
export const personDrawers = {
  overview: PERSON_OVERVIEW_DRAWER,
  pay: 'vandrel.app.party.adminPartyDrawer.payDrawer',
  notes: 'vandrel.app.party.adminPartyDrawer.notesDrawer',
  onboarding: 'vandrel.app.party.adminPartyDrawer.onboardingTasksDrawer',
  trainings: 'LmsLearnerTranscriptDrawer',
} as const;
export type PersonView = keyof typeof personDrawers;

/** Whom a drawer is about. It finds out what is left out. */
export type PersonDrawerContext = Pick<PersonKey, 'ssoCaid' | 'weid'> &
  Partial<PersonKey> & {
    /** Only this view, for whoever goes from person to person. */
    hideHeaderNavigation?: boolean;
    /** Begins with a new note, over the others. */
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

/** Not every portal has people's records. Ask before you offer a way to one. */
export const canOpenPerson = (): boolean => findScreen('drawers', personDrawers.overview) !== undefined;

/** Over whatever is open, which shows again when the record closes. */
export function openPerson(person: PersonDrawerContext, view: PersonView = 'overview'): Promise<void> {
  const drawers = inject(DrawerManager);
  return drawers.pushDrawer(personDrawers[view], drawers.getCurrentDrawerDirectiveId() ?? 'appDrawer', { incomingDrawerContext: person });
}
