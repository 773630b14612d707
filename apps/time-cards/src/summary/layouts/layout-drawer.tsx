import './layouts.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { moved, QelReorderableList } from '@vandrel/framework/kit/reorderable-list';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { translator, useText } from '@vandrel/framework/locale';
import type { PayCategory } from '@vandrel/time/operations';
import { observer } from 'mobx-react-lite';
import {
  isFixed,
  isTaken,
  type LayoutDraft,
  type LayoutTask,
  longestName,
  nameOfCopy,
  newDraft,
  withChosenColumns,
} from './layout-draft';
import type { NewLayoutSave } from './layouts';
import type { LayoutListDrawerContext } from './layouts-drawer';
import { canSeeCategory, explanationOf, keyOf, statusCategory, titleOf } from './pay-categories';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.cards.layout';
const autoId = 'vandrel.app.time.timecardsummary.layout';

export interface LayoutDrawerContext extends LayoutListDrawerContext {
  task: LayoutTask;
}
interface LayoutFields extends LayoutDraft {
  /** The columns that the company offers. */
  categories: readonly PayCategory[];
}

function initialNameOf(task: LayoutTask): string {
  if (task.action === 'ADD') return '';
  return task.action === 'EDIT' ? task.name : nameOfCopy(textOf(`${textPrefix}.copyOf`), task.name);
}

async function loadFields({ layouts, rights, task }: LayoutDrawerContext): Promise<LayoutFields> {
  const [categories, columns] = await Promise.all([
    layouts.categories(),
    task.action === 'ADD' ? newDraft.columns : layouts.columnsOf(task.id),
  ]);
  const isVisible = (one: PayCategory) => canSeeCategory(one, rights);
  return {
    name: initialNameOf(task),
    columns: columns.filter(isVisible),
    categories: categories.filter(isVisible),
  };
}

const toasts = 'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast';
function layoutDrawer() {
  let newLayoutSave: NewLayoutSave;
  const edit: EditDrawer<LayoutFields, LayoutDrawerContext> = new EditDrawer({
    open: (context) => {
      newLayoutSave = context.layouts.newLayoutSave();
      return loadFields(context);
    },
    save: ({ name, columns }, { layouts, task }) =>
      task.action === 'EDIT'
        ? layouts.save({ name, columns }, task.id)
        : layouts.add({ name, columns }, newLayoutSave),
    toast: () => (edit.context!.task.action === 'EDIT' ? `${toasts}.edit` : toasts) satisfies Key,
  });
  return edit;
}

export const AddLayoutDrawer = observer(function AddLayoutDrawer() {
  const text = useText<Key>();
  const edit = useController(layoutDrawer);
  const task = edit.context?.task ?? { action: 'ADD' };
  const newTitle = text(task.action === 'ADD' ? `${textPrefix}.new` : `${textPrefix}.newCopy`);
  const isReadOnly = isFixed(task);
  const names = [
    text(`${textPrefix}.standard`),
    ...(edit.context?.layouts.ownLayouts.value ?? []).map(({ Name = '' }) => Name),
  ];
  const isNameTaken = !isReadOnly && edit.value !== undefined && isTaken(edit.value, names, task);
  const isEmpty = edit.value?.columns.length === 0;
  return (
    <EditDrawerFrame
      edit={edit}
      title={task.action === 'EDIT' ? task.name : newTitle}
      save={isReadOnly ? null : undefined}
      canSave={!isNameTaken && !isEmpty}
    >
      {({ columns, categories }) => (
        <div className="time-layout">
          {!isReadOnly && (
            <QelField
              {...edit.field('name')}
              onChange={(name) => edit.change({ name: name.trimStart().slice(0, longestName) })}
              autoId={`${autoId}.name`}
              label="qel.core.label.name"
              required
              error={`${textPrefix}.nameMissing`}
            />
          )}
          {isNameTaken && <QelAlert status="WARNING" text={`${textPrefix}.taken`} />}
          <section>
            <h3>{text(isReadOnly ? `${textPrefix}.columnsFixed` : `${textPrefix}.columns`)}</h3>
            <p>{text(isReadOnly ? `${textPrefix}.fixedText` : `${textPrefix}.columnsText`)}</p>
            <QelReorderableList
              label={text(`${textPrefix}.columns`)}
              items={columns}
              idOf={keyOf}
              nameOf={(one) => text(titleOf(one) as Key)}
              isFixed={isReadOnly}
              onMove={(from, to) => edit.change({ columns: moved(columns, from, to) })}
              remove={
                isReadOnly
                  ? undefined
                  : {
                      label: (name) => text(`${textPrefix}.take`, name),
                      take: (gone) =>
                        edit.change({ columns: columns.filter((one) => one !== gone) }),
                    }
              }
            />
            {isEmpty && <QelAlert status="WARNING" text={`${textPrefix}.empty`} />}
            {!isReadOnly && (
              <Categories
                columns={columns}
                categories={categories}
                onChoose={(chosen) => edit.change({ columns: chosen })}
              />
            )}
          </section>
        </div>
      )}
    </EditDrawerFrame>
  );
});

interface CategoriesProps {
  columns: readonly PayCategory[];
  categories: readonly PayCategory[];
  onChoose(columns: readonly PayCategory[]): void;
}

/**
 * Lists the available columns by category. A column that the company no longer offers stays until
 * the user removes it.
 */
function Categories({ columns, categories, onChoose }: CategoriesProps) {
  const text = useText<Key>();
  const categoriesByKey = new Map(
    [statusCategory, ...categories, ...columns].map((one) => [keyOf(one), one]),
  );
  const optionOf = (one: PayCategory) => ({
    id: keyOf(one),
    displayName: text(titleOf(one) as Key),
    secondaryText: text(
      (explanationOf(one) as Key | undefined) ?? `${textPrefix}.type.${one.TypeID}`,
    ),
  });
  return (
    <QelOptionSelector
      autoId={`${autoId}.add`}
      header={`${textPrefix}.choose`}
      launcher={
        <QelButton kind="tertiary" size="small" icon="cross-plus" text={`${textPrefix}.choose`} />
      }
      multiple
      options={[...categoriesByKey.values()].map(optionOf)}
      value={columns.map(optionOf)}
      onApply={(options) => {
        const chosenColumns = options.map(({ id }) => categoriesByKey.get(`${id}`)!);
        onChoose(withChosenColumns(columns, chosenColumns));
      }}
    />
  );
}
