import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { callNameOf, nameOf } from '@vandrel/people/person';
import type { PersonViewProps } from './person-view-props';

const notesDrawer = 'vandrel.app.humanresources.drawers.hlAdminNoteListDrawer';
const goalsDrawer = 'vandrel.app.humanresources.drawers.gdGoalListDrawer';

/**
 * The buttons that open the notes and goals from conversations with a person, for users who have
 * these conversations.
 */
export function NotesAndGoalsButtons({ person: { key, names }, rights }: PersonViewProps) {
  useManifestUpdates();
  if (!findScreen('drawers', notesDrawer) || !rights.talks.visible) return null;
  const context = { ...key, personName: nameOf(names), workerFirstName: callNameOf(names) };
  return (
    <>
      <QelButton
        kind="tertiary"
        text="people.talks"
        onClick={() => openDrawer(notesDrawer, context)}
      />
      <QelButton
        kind="tertiary"
        text="people.goals"
        onClick={() => openDrawer(goalsDrawer, context)}
      />
    </>
  );
}
