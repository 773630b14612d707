import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFields, SaveButton } from '@vandrel/framework/kit/edit-fields';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { undefinedIfMissing } from '@vandrel/time/account';
import type { EntryOptions } from '@vandrel/time/admin-time-card';
import { dayStartWallClock } from '@vandrel/time/clock';
import { readWorkerLevels } from '@vandrel/time/labor-levels';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import type { EntryEditing } from '../details';
import { missingPunchTestIds } from '../test-ids';
import type { OpenTimeCard } from './card-context';
import { type EntryFields, endProposal, fieldsOf, newEntryFields } from './entry';
import { EntryForm } from './entry-fields';
import { EntryGivenUp, EntrySaver } from './save-entry';

const textPrefix = 'vandrel.app.time.card.entry';

const entryOptions = ({ account, person: { UserID } }: OpenTimeCard, { day }: EntryEditing) =>
  loadOnce(() =>
    account.call('ADMIN.TIMECARD.GET_ENTRY_OPTIONS', { UserID, Date: dayStartWallClock(day) }),
  );
/**
 * Loads the labor levels that the entry can be booked to. Undefined for companies without
 * departments.
 */
export const entryLevels = ({ account, person: { UserID } }: OpenTimeCard, { day }: EntryEditing) =>
  loadOnce(() => readWorkerLevels(account, UserID, day).catch(undefinedIfMissing));

interface EntryEditorProps {
  context: OpenTimeCard;
  editing: EntryEditing;
  isInGrid?: boolean;
  /** Called when the entry is saved or discarded. */
  onEnd(): void;
  /** Asks the user first if changes would be lost. */
  onCancel(): void;
}

/** Edits an entry in its table row, or on its own page. */
export function EntryEditor(props: EntryEditorProps) {
  const { load } = useController(() => entryOptions(props.context, props.editing));
  return (
    <QelLoad load={load} className="card-entry-place">
      {(options) => <Editor {...props} options={options} />}
    </QelLoad>
  );
}

function entryForm(
  { context, editing, onEnd }: EntryEditorProps,
  options: EntryOptions,
): EditForm<EntryFields> {
  const { day, entry } = editing;
  const saver = new EntrySaver(context, entry, (news) => form.change(news));
  const form = new EditForm<EntryFields>({
    start: entry
      ? fieldsOf(entry, context.preference)
      : newEntryFields(day, options, context.preference),
    proposed: endProposal,
    save: async (fields) => {
      try {
        await saver.save(fields);
      } catch (error) {
        if (error instanceof EntryGivenUp) onEnd();
        throw error;
      }
      onEnd();
    },
    toast: `${textPrefix}.saved`,
    about: `${textPrefix}.about`,
  });
  return form;
}

const Editor = observer(function Editor(props: EntryEditorProps & { options: EntryOptions }) {
  const { context, editing, options, isInGrid, onCancel } = props;
  const { entry, punch } = editing;
  const isPunchMissing =
    punch === 'in' ? entry?.HasMissingPunchShiftInType : entry?.HasMissingPunchShiftOutType;
  const missingPunch = isInGrid && isPunchMissing ? punch : undefined;
  const levels = useController(() => entryLevels(context, editing));
  const { preference, rights, card } = context;
  const edit = useController(() => (editing.form ??= entryForm(props, options)));
  const place = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    // Focuses the punch that the user clicked. The field exists only after the next frame.
    const frame = requestAnimationFrame(() => {
      const field = place.current!.querySelector<HTMLInputElement>(
        `[name="${editing.punch ?? 'in'}Time"]`,
      );
      field?.focus({ preventScroll: true });
      field?.select();
      // Only for table rows. A separate page starts at the top anyway.
      place.current!.closest('tr')?.scrollIntoView({ block: 'nearest' });
    });
    return () => cancelAnimationFrame(frame);
  }, [editing, edit]);
  return (
    <div ref={place} className="card-entry-editor">
      <EditFields
        edit={edit}
        save={undefined}
        actions={
          <>
            <QelButton
              kind="tertiary"
              text="qel.core.label.cancel"
              waiting={edit.isSending}
              autoId={missingPunch && missingPunchTestIds.cancel}
              onClick={onCancel}
            />
            <SaveButton
              edit={edit}
              text="qel.core.label.save"
              autoId={missingPunch && missingPunchTestIds.apply}
            />
          </>
        }
      >
        {(fields) => (
          <EntryForm
            edit={edit}
            fields={fields}
            rules={{ ...rights, locks: card ?? {}, entry, punch }}
            preference={preference}
            types={options.NonWorkTypes ?? []}
            levels={levels.load}
            testId="vandrel.app.time.timecarddetails.entry"
            missing={missingPunch}
            noteRows={isInGrid ? undefined : 5}
          />
        )}
      </EditFields>
    </div>
  );
});
