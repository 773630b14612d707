import './arrange.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { moved, QelReorderableList } from '@vandrel/framework/kit/reorderable-list';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { userInfo } from '@vandrel/framework/user';
import type { EarningsLayoutRecord } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { columnsOf, EarningLayouts } from '../state/earning-layouts';
import { arrangeAnalytics } from './arrange-analytics';
import type { EarningsLayoutContext, EarningsLayoutListAnswer } from './drawer-contexts';
import { NameField } from './name-field';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.drawer.earningsLayout';

interface EditedLayout {
  id: string;
  name: string;
  shared: boolean;
  /** Keys of pay components, in order. */
  earnings: readonly string[];
}

/** Builds the layout to save. Earnings that were in the layout before keep their settings. */
function layoutOf(
  { id, name, shared, earnings }: EditedLayout,
  savedLayout: EarningsLayoutRecord | undefined,
): EarningsLayoutRecord {
  const components = inject(EarningLayouts).clientPayComponents;
  const defaultColumnsOf = (pk: string) => {
    const component = components.find(
      ({ clientPayComponentId }) => clientPayComponentId.entityKey === pk,
    );
    return component ? columnsOf(component) : [];
  };
  const pay_components = earnings.map((pk, sequence) => {
    const saved = savedLayout?.pay_components.find((component) => component.pk === pk);
    return { pk, audience: null, sequence_collection: defaultColumnsOf(pk), ...saved, sequence };
  });
  const owner = userInfo().guid;
  return { default_rows: 1, owner, ...savedLayout, id, name: name.trim(), shared, pay_components };
}

const editedLayoutOf = (layout: EarningsLayoutRecord | undefined): EditedLayout => ({
  id: layout?.id ?? crypto.randomUUID(),
  name: layout?.name ?? '',
  shared: layout?.shared ?? false,
  earnings: layout?.pay_components.map(({ pk }) => pk) ?? [],
});

const createEdit = () => {
  /** The layout as the service has it. Undefined for a new one. */
  let savedLayout: EarningsLayoutRecord | undefined;
  return new EditDrawer({
    open: ({ layout }: EarningsLayoutContext) => editedLayoutOf(layout),
    loadCurrent: async ({ layout }) => {
      if (!layout) return undefined;
      savedLayout = (await inject(EarningLayouts).readLayout(layout.id)) ?? layout;
      return editedLayoutOf(savedLayout);
    },
    save: async (edited, { layout }): Promise<EarningsLayoutListAnswer | undefined> => {
      arrangeAnalytics.beginLayout();
      const newLayout = layoutOf(edited, savedLayout);
      await inject(EarningLayouts).saveLayout(newLayout);
      arrangeAnalytics.endLayout(newLayout.name, newLayout.pay_components.length);
      // A new layout is applied at once.
      return layout ? undefined : { layoutId: newLayout.id };
    },
    returnsResult: true,
    toast: 'payroll.arrange.layout.saved',
  });
};

export const EarningsLayoutDrawer = observer(function EarningsLayoutDrawer() {
  const text = useText<Key>();
  const edit = useController(createEdit);
  const { clientPayComponents, isOffered } = inject(EarningLayouts);
  const offeredComponents = clientPayComponents.filter(isOffered);
  const options = offeredComponents.map(({ clientPayComponentId, name }) => ({
    id: clientPayComponentId.entityKey,
    displayName: name,
  }));
  const namesById = new Map(
    clientPayComponents.map(({ clientPayComponentId, name }) => [
      clientPayComponentId.entityKey,
      name,
    ]),
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.arrange.layout"
      canSave={(edit.value?.earnings.length ?? 0) > 0}
    >
      {({ earnings }) => {
        const remainingOptions = options.filter(({ id }) => !earnings.includes(id));
        const remove = (removedId: string) =>
          edit.change({ earnings: earnings.filter((id) => id !== removedId) });
        const add = (chosen: readonly Option[]) => {
          const addedIds = chosen.map(({ id }) => `${id}`);
          if (addedIds.length > 0) edit.change({ earnings: [...earnings, ...addedIds] });
        };
        return (
          <>
            <NameField field={edit.field('name')} autoId={autoId} />
            <section className="payroll-order-frame">
              <h3>{text('payroll.arrange.layout.earnings')}</h3>
              <p>
                {text(
                  earnings.length > 0
                    ? 'payroll.arrange.layout.order'
                    : 'payroll.arrange.layout.none',
                )}
              </p>
              <QelReorderableList
                label={text('payroll.arrange.layout.earnings')}
                items={earnings}
                idOf={(id) => id}
                nameOf={(id) => namesById.get(id) ?? id}
                onMove={(from, to) => edit.change({ earnings: moved(earnings, from, to) })}
                remove={{
                  label: (name) => text('payroll.arrange.remove', name),
                  take: remove,
                }}
              />
              <QelOptionSelector
                autoId={`${autoId}.add`}
                header="payroll.arrange.layout.add"
                launcher={
                  <QelButton
                    kind="tertiary"
                    size="small"
                    icon="cross-plus"
                    text="payroll.arrange.layout.add"
                  />
                }
                multiple
                disabled={remainingOptions.length === 0}
                options={remainingOptions}
                value={[]}
                onApply={add}
              />
            </section>
            <QelCheck
              {...edit.field('shared')}
              autoId={`${autoId}.shared`}
              label="payroll.arrange.layout.shared"
            />
          </>
        );
      }}
    </EditDrawerFrame>
  );
});
