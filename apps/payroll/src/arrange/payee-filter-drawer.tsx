import './arrange.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelFilterPills } from '@vandrel/framework/kit/filter-pills';
import type { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { NameField } from './name-field';
import { PayeeFilterController } from './payee-filter-controller';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.drawer.payeeFilter';

export const PayeeFilterDrawer = observer(function PayeeFilterDrawer() {
  const { edit, filters, found } = useController(() => new PayeeFilterController());
  const { criteria = [], isKept = false } = edit.value ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.arrange.filter"
      subtitle="payroll.arrange.filter.text"
      save={isKept ? 'payroll.arrange.filter.keepAndShow' : 'payroll.arrange.show'}
      canSave={criteria.length > 0}
    >
      {() => (
        <>
          <QelFilterPills filters={filters} autoId={`${autoId}.criteria`} />
          {criteria.length > 0 && <Count found={found} />}
          <QelCheck
            {...edit.field('isKept')}
            autoId={`${autoId}.keep`}
            label="payroll.arrange.filter.keep"
          />
          {isKept && <NameField field={edit.field('name')} autoId={autoId} />}
        </>
      )}
    </EditDrawerFrame>
  );
});

/** The number of matching payees. If it can't be loaded, the filter can still be applied. */
const Count = observer(function Count({
  found: { state, value },
}: {
  found: Load<readonly string[], any>;
}) {
  const text = useText<Key>();
  const count =
    value &&
    text(
      value.length === 1 ? 'payroll.arrange.filter.one' : 'payroll.arrange.filter.count',
      countText(value.length),
    );
  return (
    <p aria-live="polite">
      {state === 'loading' ? text('payroll.arrange.filter.counting') : count}
    </p>
  );
});
