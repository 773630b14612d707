import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { useText } from '@vandrel/framework/locale';
import { MAX_COPY_WORKERS_SELECTIONS } from '@vandrel/people/copying';
import { observer } from 'mobx-react-lite';
import { ids } from './ids';
import type { PeopleToCopyFinder } from './people-to-copy-finder';
import type { Key } from './texts/en';

interface Data {
  people: readonly PickedPerson[];
  search: PeopleToCopyFinder;
}

export const choosePeople = (data: Data): Promise<readonly PickedPerson[] | undefined> =>
  openDialog(PeopleDialog, data, { width: 640 });

const idsOf = (people: readonly PickedPerson[]) => new Set(people.map(({ id }) => id));

function choiceForm({
  data: { people, search },
  hide,
}: DialogProps<Data, readonly PickedPerson[]>) {
  search.chosenIds = idsOf(people);
  return new EditForm({ start: { people }, save: (value) => hide(value.people) });
}

const PeopleDialog = observer(function PeopleDialog(
  props: DialogProps<Data, readonly PickedPerson[]>,
) {
  const text = useText<Key>();
  const edit = useController(() => choiceForm(props));
  const { search } = props.data;
  const { people } = edit.value;
  const change = (chosen: readonly PickedPerson[]) => {
    search.chosenIds = idsOf(chosen);
    edit.change({ people: chosen });
  };
  return (
    <EditDialog
      edit={edit}
      title="people.copying.peopleSelectDialog.title"
      save="people.copying.peopleSelectDialog.confirm"
      canSave={people.length <= MAX_COPY_WORKERS_SELECTIONS}
      autoId={ids.CHOOSER}
      onCancel={props.leave}
    >
      {() => (
        <>
          {search.isFull && (
            <p role="status">
              {text('people.copying.peopleSelectDialog.most', MAX_COPY_WORKERS_SELECTIONS)}
            </p>
          )}
          <PersonPicker
            multiple
            label="people.copying.peopleSelectDialog.title"
            value={people}
            load={({ caid }, query) => search.find(caid, query.search)}
            onChange={change}
            instead={
              search.isTooLarge && (
                <QelEmptyStateMessage
                  icon="quon-i-people-people-01"
                  title="people.copying.peopleSelectDialog.largeClient.caption"
                  description="people.copying.peopleSelectDialog.largeClient.description"
                />
              )
            }
            empty={
              <QelEmptyStateMessage
                title="people.copying.peopleSelectDialog.empty.caption"
                description="people.copying.peopleSelectDialog.empty.description"
              />
            }
          />
        </>
      )}
    </EditDialog>
  );
});
