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
  const { edit, filters, matchingPayees } = useController(() => new PayeeFilterController());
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
          {criteria.length > 0 && <PayeeCount matchingPayees={matchingPayees} />}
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
const PayeeCount = observer(function PayeeCount({
  matchingPayees,
}: {
  matchingPayees: Load<readonly string[], any>;
}) {
  const text = useText<Key>();
  const { state, value: ids } = matchingPayees;
  const countLabel = () => {
    if (state === 'loading') return text('payroll.arrange.filter.counting');
    if (!ids) return undefined;
    const key = ids.length === 1 ? 'payroll.arrange.filter.one' : 'payroll.arrange.filter.count';
    return text(key, countText(ids.length));
  };
  return <p aria-live="polite">{countLabel()}</p>;
});
