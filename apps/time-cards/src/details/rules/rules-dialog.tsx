import './rules.css';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { KnownRecord } from '@vandrel/framework/known-record';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import { displayTime } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import type { OpenTimeCard } from '../entry/card-context';
import { changeFromDialog, currentEntryOf } from '../entry/change-card';
import type { Key } from '../texts/en';
import {
  choiceOf,
  hasRules,
  modifiersToApply,
  type Rule,
  type RuleChoice,
  rateIn,
  rulesFor,
} from './rules';

const textPrefix = 'vandrel.app.time.card.rules';

interface RulesDialogData {
  context: OpenTimeCard;
  entry: AdminShift;
  /** The name of the day and the entry. */
  title: string;
}

/** Opens the dialog with the company's rules that apply to one entry. */
export const manageRules = (data: RulesDialogData) => openDialog(RulesDialog, data, { width: 480 });

const availableRules = ({ account }: OpenTimeCard) =>
  loadOnce(() =>
    account.call('GETMODIFIERS', { IsNonWorkShift: false, ApplyRemoveModifier: true }),
  );

function rulesForm(
  { data: { context, entry }, hide }: DialogProps<RulesDialogData>,
  rules: () => readonly Rule[],
) {
  const applied = () => currentEntryOf(context, entry).Modifiers ?? [];
  const edit = new EditForm<RuleChoice>({
    start: choiceOf(applied()),
    save: async (choice) => {
      const { account, person } = context;
      const currentEntry = currentEntryOf(context, entry);
      const Modifiers = modifiersToApply(rules(), choice);
      const change = {
        UserID: person.UserID,
        HashCode: currentEntry.HashCode,
        TimeSlicePostID: currentEntry.TimeSlicePostID,
        Modifiers,
      };
      const choiceBefore = choiceOf(applied());
      try {
        await changeFromDialog(context, {
          seenRecord: currentEntry,
          send: () => account.call('ADMIN.TIMECARD.SAVE_MODIFIERS', change),
          isSaved: async () => hasRules(applied(), Modifiers),
        });
      } catch (error) {
        // Shows a colleague's choice before the user tries again.
        const choiceNow = choiceOf(applied());
        edit.change({
          chosenById: new KnownRecord(choiceBefore.chosenById).catchUp(
            choiceNow.chosenById,
            choice.chosenById,
          ).value,
          rates: new KnownRecord(choiceBefore.rates).catchUp(choiceNow.rates, choice.rates).value,
        });
        throw error;
      }
      hide();
    },
    toast: `${textPrefix}.done`,
  });
  return edit;
}

const RulesDialog = observer(function RulesDialog(props: DialogProps<RulesDialogData>) {
  const text = useText<Key>();
  const { context, entry, title } = props.data;
  const { load } = useController(() => availableRules(context));
  const rules = () =>
    rulesFor(currentEntryOf(context, entry).Modifiers ?? [], load.value?.ModifiersList ?? [], {
      text,
      time: (at) => displayTime(at, context.preference),
      showsRates: context.rights.canSeePayRates,
    });
  const edit = useController(() => rulesForm(props, rules));
  return (
    <EditDialog
      edit={edit}
      title={text(`${textPrefix}.title`, title)}
      canSave={load.value !== undefined}
      autoId="timeCard.rules"
      onCancel={props.cancel}
    >
      {({ chosenById, rates }) => (
        <QelLoad load={load}>
          {() =>
            rules().map(({ id, name, isFixed, hasRate }) => (
              <div key={id} className="card-rule">
                <QelCheck
                  name={`${id}_applied`}
                  label={name}
                  value={chosenById[id] ?? false}
                  disabled={isFixed}
                  onChange={(isChosen) =>
                    edit.change({ chosenById: { ...chosenById, [id]: isChosen } })
                  }
                />
                {hasRate && chosenById[id] && (
                  <QelFigureField
                    name={id}
                    label={`${textPrefix}.rate`}
                    value={rates[id] ?? ''}
                    read={rateIn}
                    required
                    disabled={isFixed}
                    error={`${textPrefix}.rateMissing`}
                    onChange={(rate) => edit.change({ rates: { ...rates, [id]: rate } })}
                  />
                )}
              </div>
            ))
          }
        </QelLoad>
      )}
    </EditDialog>
  );
});
