import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { loadRights, rightCodes } from '@vandrel/framework/rights';
import { type TileProps, useTile } from '@vandrel/framework/tile';
import { Tracker } from '@vandrel/framework/tracking';
import type { Note } from '../data/notes';
import { noteTileAnalytics } from './analytics';
import { NoteRows } from './note-rows';
import { NOTES_CHANGED, notes } from './notes-service';
import type { Key } from './texts/en';

export function PersonNotesTile({ worker }: TileProps) {
  const text = useText<Key>();
  const { ssoCaid, clientId, weid, workerId, ssoGuid, workerPromise } = worker!;
  const found = useTile({
    async load() {
      const all = await notes.list({ ssoCaid, weid });
      return typeof all === 'string' ? undefined : all;
    },
    async canDisplay() {
      const rights = await loadRights(ssoCaid, rightCodes);
      return rights.talks.visible;
    },
    follows: NOTES_CHANGED,
  });
  if (!found) return null;
  const all = text('notes.all');
  const openAll = () => {
    openDrawer('vandrel.app.humanresources.drawers.hlAdminNoteListDrawer', {
      ssoCaid,
      clientId,
      weid,
      workerId,
      ssoGuid,
    });
    workerPromise.then((loaded) => {
      const { currentStatus, workerType } = loaded?.worker ?? {};
      noteTileAnalytics.openNotes({ statusType: currentStatus?.statusType, workerType }, weid, all);
    }, Tracker.errors.log);
  };
  const open = ({ id: logId }: Note) =>
    openDrawer('vandrel.app.humanresources.drawers.hlSingleLogDrawer', {
      subject: { ssoCaid, weid, ssoGuid },
      logId,
    });
  return (
    <QelCard
      header="notes.title"
      description={found.length === 0 && 'vandrel.app.humanresources.hrLog.noNotesAddedYet'}
      actions={<QelButton kind="tertiary" text={all} onClick={openAll} />}
    >
      {found.length > 0 && <NoteRows notes={found} onOpen={open} />}
    </QelCard>
  );
}
