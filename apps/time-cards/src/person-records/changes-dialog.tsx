import './person-records.css';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { undefinedIfMissing } from '@vandrel/time/account';
import { dayIn, displayTime } from '@vandrel/time/clock';
import type { TimePreference, WallClock } from '@vandrel/time/records';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.changes';

interface AuditEntry {
  AuditTrailID: number;
  /** In the company's time zone, even if it ends in "Z". */
  ActionDate?: WallClock;
  ActionByName?: string;
}
interface ChangesDialogData<Entry extends AuditEntry> {
  title: string;
  load(): Promise<readonly Entry[]>;
  kindOf(entry: Entry): 'added' | 'edited';
  draw(entry: Entry): ReactNode;
  preference: TimePreference;
  testId: string;
}

/** Shows every change of a record, the latest first. */
export function showChanges<Entry extends AuditEntry>(data: ChangesDialogData<Entry>): void {
  void openDialog(ChangesDialog, data, { width: 560, showClose: true });
}

function ChangesDialog({ data }: DialogProps<ChangesDialogData<AuditEntry>>) {
  const text = useText<Key>();
  const dates = useDates();
  const { load } = useController(() =>
    loadOnce(async () => {
      const entries = await data.load().catch(undefinedIfMissing);
      // Some services have no history.
      return entries ?? [];
    }),
  );
  return (
    <DialogFrame title={text(`${textPrefix}.title`, data.title)} testId={data.testId}>
      <QelLoad load={load}>
        {(entries) =>
          entries.length === 0 ? (
            <QelEmptyStateMessage icon="no-search-results" title={`${textPrefix}.none`} />
          ) : (
            <ol className="person-record-changes">
              {entries.map((entry, index) => (
                <li key={entry.AuditTrailID}>
                  <details id={`collapse-${entry.AuditTrailID}`} open={entries.length === 1}>
                    <summary
                      id={`${entry.AuditTrailID}-header`}
                      data-testid={`${data.testId}.collapse.ZrtCollapseTrigger.${index}`}
                    >
                      <strong>{text(`${textPrefix}.${data.kindOf(entry)}`)}</strong>{' '}
                      {dates.day(dayIn(entry.ActionDate), 'medium')},{' '}
                      {displayTime(entry.ActionDate, data.preference)}
                    </summary>
                    {entry.ActionByName && <p>{text(`${textPrefix}.by`, entry.ActionByName)}</p>}
                    {data.draw(entry)}
                  </details>
                </li>
              ))}
            </ol>
          )
        }
      </QelLoad>
    </DialogFrame>
  );
}
