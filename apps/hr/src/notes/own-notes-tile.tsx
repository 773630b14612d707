import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { usePlace } from '@vandrel/framework/place';
import { useTile } from '@vandrel/framework/tile';
import type { Note } from '../data/notes';
import { noteTileAnalytics, noteTimings } from './analytics';
import { NoteRows } from './note-rows';
import { NOTES_CHANGED, notes } from './notes-service';

/**
 * Shows on the employee's dashboard the notes that their supervisor has shared with them, and a
 * button to write one.
 */
export function OwnNotesTile() {
  const { company } = usePlace();
  const found = useTile({
    async load({ caid }) {
      noteTimings.beginTile();
      const all = await notes.list({ ssoCaid: caid });
      if (typeof all === 'string') return undefined;
      noteTimings.endTile(all.length);
      return all;
    },
    follows: NOTES_CHANGED,
  });
  if (!found || !company) return null;
  const subject = { ssoCaid: company.caid };
  const open = (note: Note) => {
    noteTileAnalytics.openNote(found.length, note);
    openDrawer('vandrel.app.humanresources.drawers.hlSingleLogDrawer', { subject, logId: note.id });
  };
  const add = () => {
    noteTileAnalytics.add(found.length);
    openDrawer('vandrel.app.humanresources.drawers.hlEditLogDrawer', { subject });
  };
  return (
    <QelCard
      header="notes.own"
      description={
        found.length === 0 && 'vandrel.app.humanresources.hrLog.addANoteDescription.employee'
      }
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="notes.all"
            onClick={() =>
              openDrawer('vandrel.app.humanresources.drawers.hlAdminNoteListDrawer', subject)
            }
          />
          <QelButton text="notes.write" onClick={add} />
        </>
      }
    >
      {found.length > 0 && <NoteRows notes={found} onOpen={open} />}
    </QelCard>
  );
}
