import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { onDocumentChange } from '../data/changes';
import { ownDocuments } from '../data/documents-service';
import type { Key } from '../texts/en';

/**
 * Shows how many documents the user has to sign, read, fill in or send. The tile is hidden if there
 * are none.
 */
export function OwnDocumentsTile() {
  const text = useText<Key>();
  const state = inject(GlobalStateService);
  const waiting = useTile({
    // The user only has documents in their role as an employee.
    canDisplay: () =>
      state.isAppAvailable('MY_DOCS', { ...state.getComingState(), mode: 'employee' }),
    load: async ({ caid }) => {
      const documents = await ownDocuments(caid);
      return documents.filter(({ isNeedsAttn }) => isNeedsAttn).length;
    },
    hasTasks: (count) => count > 0,
    onChange: (changed) => onDocumentChange('NEEDS_ATTENTION', changed),
  });
  if (waiting === undefined) return null;
  const open = () => {
    const from: Key =
      state.getComingState().app?.id === 'TASKS'
        ? 'documents.tile.tasks'
        : 'documents.tile.dashboard';
    openAppWithTrail(from, { app: 'MY_DOCS' });
  };
  const waitingText =
    waiting === 1 ? text('documents.tile.waitingOne') : text('documents.tile.waiting', waiting);
  return (
    <QelCard
      header="documents.own.title"
      description={waiting > 0 ? waitingText : 'documents.tile.none'}
      actions={<QelButton kind="tertiary" text="documents.tile.open" onClick={open} />}
    />
  );
}
