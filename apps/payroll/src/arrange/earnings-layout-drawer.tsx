import './arrange.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { moved, QelReorderableList } from '@vandrel/framework/kit/reorderable-list';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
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

interface Entry {
  id: string;
  name: string;
  shared: boolean;
  /** Keys of pay components, in order. */
  earnings: readonly string[];
}

/** Builds the layout to save. Earnings that were in the layout before keep their settings. */
function layoutOf(
  { id, name, shared, earnings }: Entry,
  former: EarningsLayoutRecord | undefined,
): EarningsLayoutRecord {
  const components = inject(EarningLayouts).clientPayComponents;
  const columnsOfOne = (pk: string) => {
    const component = components.find(
      ({ clientPayComponentId }) => clientPayComponentId.entityKey === pk,
    );
    return component ? columnsOf(component) : [];
  };
  const pay_components = earnings.map((pk, sequence) => {
    const known = former?.pay_components.find((one) => one.pk === pk);
    return { pk, audience: null, sequence_collection: columnsOfOne(pk), ...known, sequence };
  });
  const owner = userInfo().guid;
  return { default_rows: 1, owner, ...former, id, name: name.trim(), shared, pay_components };
}

const entryOf = (layout: EarningsLayoutRecord | undefined): Entry => ({
  id: layout?.id ?? crypto.randomUUID(),
  name: layout?.name ?? '',
  shared: layout?.shared ?? false,
  earnings: layout?.pay_components.map(({ pk }) => pk) ?? [],
});

const editing = () => {
  /** The layout as the service has it. Undefined for a new one. */
  let stored: EarningsLayoutRecord | undefined;
  return new EditDrawer({
    open: ({ layout }: EarningsLayoutContext) => entryOf(layout),
    now: async ({ layout }) => {
      stored = layout && ((await inject(EarningLayouts).readLayout(layout.id)) ?? layout);
      return stored && entryOf(stored);
    },
    save: async (entry, { layout }): Promise<EarningsLayoutListAnswer | undefined> => {
      arrangeAnalytics.beginLayout();
      const made = layoutOf(entry, stored);
      await inject(EarningLayouts).saveLayout(made);
      arrangeAnalytics.endLayout(made.name, made.pay_components.length);
      // A new layout is applied at once.
      return layout ? undefined : { layoutId: made.id };
    },
    handsBack: true,
    toast: 'payroll.arrange.layout.saved',
  });
};

export const EarningsLayoutDrawer = observer(function EarningsLayoutDrawer() {
  const text = useText<Key>();
  const edit = useController(editing);
  const { clientPayComponents, isOffered } = inject(EarningLayouts);
  const options = clientPayComponents.filter(isOffered).map(({ clientPayComponentId, name }) => ({
    id: clientPayComponentId.entityKey,
    displayName: name,
  }));
  const nameOf = new Map(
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
        const left = options.filter(({ id }) => !earnings.includes(id));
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
                nameOf={(id) => nameOf.get(id) ?? id}
                onMove={(from, to) => edit.change({ earnings: moved(earnings, from, to) })}
                remove={{
                  label: (name) => text('payroll.arrange.remove', name),
                  take: (gone) => edit.change({ earnings: earnings.filter((id) => id !== gone) }),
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
                disabled={left.length === 0}
                options={left}
                value={[]}
                onApply={(chosen) =>
                  chosen.length > 0 &&
                  edit.change({ earnings: [...earnings, ...chosen.map(({ id }) => `${id}`)] })
                }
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
