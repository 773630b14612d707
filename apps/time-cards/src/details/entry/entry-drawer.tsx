import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { isRefusal } from '@vandrel/framework/errors';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import type { EntryOptions } from '@vandrel/time/admin-time-card';
import { dayStartWallClock } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import type { EntryEditing } from '../details';
import type { OpenTimeCard } from './card-context';
import { type EntryFields, endProposal, fieldsOf, newEntryFields } from './entry';
import { entryLevels } from './entry-editor';
import { EntryForm } from './entry-fields';
import { EntryGivenUp, EntrySaver } from './save-entry';

const textPrefix = 'vandrel.app.time.card.entry';

export interface EntryDrawerContext {
  context: OpenTimeCard;
  editing: EntryEditing;
}

/** The fields, and the types of time off that can be chosen. */
interface DrawerFields extends EntryFields {
  types: NonNullable<EntryOptions['NonWorkTypes']>;
}

function entryDrawer() {
  let saver: EntrySaver | undefined;
  const edit = new EditDrawer<DrawerFields, EntryDrawerContext>({
    open: async ({ context, editing: { day, entry } }) => {
      const { account, person, preference } = context;
      saver = new EntrySaver(context, entry, (news) => edit.change(news));
      const options = await account.call('ADMIN.TIMECARD.GET_ENTRY_OPTIONS', {
        UserID: person.UserID,
        Date: dayStartWallClock(day),
      });
      return {
        ...(entry ? fieldsOf(entry, preference) : newEntryFields(day, options, preference)),
        types: options.NonWorkTypes ?? [],
      };
    },
    proposed: endProposal,
    save: async (fields, { context }) => {
      try {
        await saver!.save(fields);
        return true;
      } catch (error) {
        if (error instanceof EntryGivenUp) return false;
        // If only the response was lost, the entry was saved. The card is loaded again, so that it
        // shows the entry even if the user cancels.
        if (!isRefusal(error)) void context.onChange();
        throw error;
      }
    },
    toast: (isSaved: boolean) => (isSaved ? `${textPrefix}.saved` : undefined),
  });
  return edit;
}

/**
 * The drawer with all fields of an entry. It also allows time off and repeating the entry on the
 * following days.
 */
export const TAAAddEditEntryDrawer = observer(function TAAAddEditEntryDrawer() {
  const dates = useDates();
  const edit = useController(entryDrawer);
  const { context: drawerContext } = edit;
  return (
    <EditDrawerFrame
      edit={edit}
      title={drawerContext?.editing.entry ? `${textPrefix}.edit` : `${textPrefix}.add`}
    >
      {(fields) => (
        <>
          <p>{dates.day(drawerContext!.editing.day, 'weekday')}</p>
          <Fields edit={edit} fields={fields} drawerContext={drawerContext!} />
        </>
      )}
    </EditDrawerFrame>
  );
});

function Fields({
  edit,
  fields,
  drawerContext: { context, editing },
}: {
  edit: EditDrawer<DrawerFields>;
  fields: DrawerFields;
  drawerContext: EntryDrawerContext;
}) {
  const levels = useController(() => entryLevels(context, editing));
  return (
    <EntryForm
      edit={edit}
      fields={fields}
      rules={{ ...context.rights, locks: context.card ?? {}, entry: editing.entry }}
      preference={context.preference}
      types={fields.types}
      levels={levels.load}
      testId="vandrel.app.time.timecarddetails.entry"
      noteRows={5}
    />
  );
}
