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

const idPrefix = 'vandrel.app.time.cards.layout';
const autoId = 'vandrel.app.time.timecardsummary.layout';

export interface LayoutDrawerContext extends LayoutListDrawerContext {
  task: LayoutTask;
}
interface Edited extends LayoutDraft {
  categories: readonly PayCategory[];
}

async function open({ layouts, rights, task }: LayoutDrawerContext): Promise<Edited> {
  const [categories, columns] = await Promise.all([
    layouts.categories(),
    task.action === 'ADD' ? newDraft.columns : layouts.columnsOf(task.id),
  ]);
  const seen = (all: readonly PayCategory[]) => all.filter((one) => canSeeCategory(one, rights));
  const names = {
    ADD: () => '',
    EDIT: (name: string) => name,
    COPY: (name: string) => nameOfCopy(textOf(`${idPrefix}.copyOf`), name),
  };
  return {
    name: names[task.action](task.action === 'ADD' ? '' : task.name),
    columns: seen(columns),
    categories: seen(categories),
  };
}

const toasts = 'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast';
function editing() {
  let made: NewLayoutSave;
  const edit: EditDrawer<Edited, LayoutDrawerContext> = new EditDrawer({
    open: (context) => {
      made = context.layouts.newLayoutSave();
      return open(context);
    },
    save: ({ name, columns }, { layouts, task }) =>
      task.action === 'EDIT'
        ? layouts.save({ name, columns }, task.id)
        : layouts.add({ name, columns }, made),
    toast: () => (edit.context!.task.action === 'EDIT' ? `${toasts}.edit` : toasts) satisfies Key,
  });
  return edit;
}

export const AddLayoutDrawer = observer(function AddLayoutDrawer() {
  const text = useText<Key>();
  const edit = useController(editing);
  const task = edit.context?.task ?? { action: 'ADD' };
  const title =
    task.action === 'EDIT'
      ? task.name
      : text(task.action === 'ADD' ? `${idPrefix}.new` : `${idPrefix}.newCopy`);
  const isShut = isFixed(task);
  const names = [
    text(`${idPrefix}.standard`),
    ...(edit.context?.layouts.ownLayouts.value ?? []).map(({ Name = '' }) => Name),
  ];
  const isNameTaken = !isShut && edit.value !== undefined && isTaken(edit.value, names, task);
  const isEmpty = edit.value?.columns.length === 0;
  return (
    <EditDrawerFrame
      edit={edit}
      title={title}
      save={isShut ? null : undefined}
      canSave={!isNameTaken && !isEmpty}
    >
      {({ columns, categories }) => (
        <div className="time-layout">
          {!isShut && (
            <QelField
              {...edit.field('name')}
              onChange={(name) => edit.change({ name: name.trimStart().slice(0, longestName) })}
              autoId={`${autoId}.name`}
              label="qel.core.label.name"
              required
              error={`${idPrefix}.nameMissing`}
            />
          )}
          {isNameTaken && <QelAlert status="WARNING" text={`${idPrefix}.taken`} />}
          <section>
            <h3>{text(isShut ? `${idPrefix}.columnsFixed` : `${idPrefix}.columns`)}</h3>
            <p>{text(isShut ? `${idPrefix}.fixedText` : `${idPrefix}.columnsText`)}</p>
            <QelReorderableList
              label={text(`${idPrefix}.columns`)}
              items={columns}
              idOf={keyOf}
              nameOf={(one) => text(titleOf(one) as Key)}
              isFixed={isShut}
              onMove={(from, to) => edit.change({ columns: moved(columns, from, to) })}
              remove={
                isShut
                  ? undefined
                  : {
                      label: (name) => text(`${idPrefix}.take`, name),
                      take: (gone) =>
                        edit.change({ columns: columns.filter((one) => one !== gone) }),
                    }
              }
            />
            {isEmpty && <QelAlert status="WARNING" text={`${idPrefix}.empty`} />}
            {!isShut && (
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
  const all = new Map([statusCategory, ...categories, ...columns].map((one) => [keyOf(one), one]));
  const optionOf = (one: PayCategory) => ({
    id: keyOf(one),
    displayName: text(titleOf(one) as Key),
    secondaryText: text(
      (explanationOf(one) as Key | undefined) ?? `${idPrefix}.type.${one.TypeID}`,
    ),
  });
  return (
    <QelOptionSelector
      autoId={`${autoId}.add`}
      header={`${idPrefix}.choose`}
      launcher={
        <QelButton kind="tertiary" size="small" icon="cross-plus" text={`${idPrefix}.choose`} />
      }
      multiple
      options={[...all.values()].map(optionOf)}
      value={columns.map(optionOf)}
      onApply={(chosen) =>
        onChoose(
          withChosenColumns(
            columns,
            chosen.map(({ id }) => all.get(`${id}`)!),
          ),
        )
      }
    />
  );
}
