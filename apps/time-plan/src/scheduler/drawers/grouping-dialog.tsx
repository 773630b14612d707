import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { observer } from 'mobx-react-lite';
import type { ChosenGrouping, ScheduleGrouping } from '../plan-records';
import { keepGrouping } from './grouping';
import type { Key } from './texts/en';

const prefix = 'vandrel.app.time.admin.scheduler.drawer.grouping';

interface Choice {
  groupings: readonly ScheduleGrouping[];
  currentGrouping: ChosenGrouping | undefined;
}

/** Asks how the needs are grouped. Returns undefined if the user cancels. */
export async function askGrouping(
  account: TimeAccount,
  groupings: readonly ScheduleGrouping[],
  currentGrouping: ChosenGrouping | undefined,
): Promise<ChosenGrouping | undefined> {
  const chosenGrouping = await openDialog(
    GroupingDialog,
    { groupings, currentGrouping },
    { width: 440 },
  );
  const type = chosenGrouping && groupings.find(({ ID }) => ID === chosenGrouping.ID);
  if (type) {
    const groups = type.Details.filter(({ ID }) => chosenGrouping.groupIds.includes(ID));
    keepGrouping(account, { ...type, Details: groups });
  }
  return chosenGrouping;
}

const groupingForm = ({
  data: { groupings, currentGrouping },
  hide,
}: DialogProps<Choice, ChosenGrouping>) =>
  new EditForm({
    start: {
      type: `${currentGrouping?.ID ?? groupings[0]?.ID}`,
      groupIds: currentGrouping?.groupIds ?? [],
    },
    // Each type has its own groups, so changing the type clears them.
    perChoice: () => ({ type: { groupIds: [] } }),
    save: ({ type, groupIds }) => {
      const { ID, Name } = groupings.find((one) => `${one.ID}` === type)!;
      hide({ ID, Name, groupIds });
    },
  });

const GroupingDialog = observer(function GroupingDialog(
  props: DialogProps<Choice, ChosenGrouping>,
) {
  const text = useText<Key>();
  const edit = useController(() => groupingForm(props));
  const { groupings } = props.data;
  const { type, groupIds } = edit.value;
  const groups = groupings.find(({ ID }) => `${ID}` === type)?.Details ?? [];
  const options = groups.map(({ ID, Name }) => ({ id: ID, displayName: Name || '–' }));
  const chosenOptions = options.filter(({ id }) => groupIds.includes(id));
  return (
    <EditDialog
      edit={edit}
      title={`${prefix}.title`}
      save="qel.core.label.apply"
      canSave={groupings.length > 0}
      autoId="scheduler.grouping"
      onCancel={props.cancel}
    >
      {() => (
        <>
          <QelField
            {...edit.field('type')}
            label={`${prefix}.type`}
            options={groupings.map(({ ID, Name }) => [ID, Name || '–'])}
          />
          <div className="planned-choice">
            <span aria-hidden="true">{text(`${prefix}.details`)}</span>
            <QelOptionSelector
              multiple
              header={`${prefix}.details`}
              options={options}
              value={chosenOptions}
              onApply={(next) => edit.change({ groupIds: next.map(({ id }) => Number(id)) })}
            />
          </div>
        </>
      )}
    </EditDialog>
  );
});
