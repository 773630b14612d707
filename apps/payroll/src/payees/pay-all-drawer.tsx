import './payees.css';
import { useController } from '@vandrel/framework/controller';
import { useDrawer } from '@vandrel/framework/drawers';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import type { ChecksItem } from '../model/checks-item';
import { payrollDrawer } from '../services/payroll-drawer-helper';
import type { PayAllContext } from './drawer-contexts';
import { isOnLeave, paidBy, payAll, type WhoIsPaid } from './pay-all';
import type { Key } from './texts/en';

const autoId = payrollDrawer('payAll');
/** So many names are read; of more, only how many there are. */
const MOST_NAMED = 5;

interface Choice {
  who: WhoIsPaid;
}

function paying() {
  const edit: EditDrawer<Choice, PayAllContext> = new EditDrawer<Choice, PayAllContext>({
    open: () => ({ who: 'unpaid' }),
    save: ({ who }, context) => payAll(who, context),
    handsBack: true,
    toast: 'payroll.payees.all.done' satisfies Key,
    // Who leaves loses nothing: that would be asked in vain.
    settle: async () => inject(FormManager).setPristine(edit.form),
  });
  return edit;
}

/**
 * Enters the salary or the usual hours for many at once. What somebody has entered by hand goes only if the user chooses that, and
 * is told whom it concerns.
 */
export const PayAllDrawer = observer(function PayAllDrawer() {
  const text = useText<Key>();
  const edit = useController(paying);
  const { all, unpaid, unrated } = paidBy(useDrawer()!.context);
  const replaced = all.length - unpaid.length;
  const who = edit.value?.who;
  const onLeave = who ? { all, unpaid }[who].filter(isOnLeave) : [];
  const option = (value: WhoIsPaid, header: Key, description: string) => ({ value, header, description, autoId: `${autoId}.${value}` });
  const names = (items: readonly ChecksItem[]) =>
    items.length > MOST_NAMED ? countText(items.length) : items.map((item) => item.getFullNameV2(true)).join(', ');
  return (
    <EditFrame
      edit={edit}
      title={text('payroll.payees.all')}
      subtitle={text('payroll.payees.all.text')}
      save="payroll.payees.all.save"
      canSave={who !== undefined && { all, unpaid }[who].length > 0}
    >
      {({ who }) => (
        <>
          <QelVisualPickerGroup
            name="who"
            label="payroll.payees.all.who"
            columns={1}
            value={who}
            options={[
              option('unpaid', 'payroll.payees.all.unpaid', text('payroll.payees.all.unpaidText', countText(unpaid.length))),
              option('all', 'payroll.payees.all.everybody', text('payroll.payees.all.everybodyText', countText(all.length))),
            ]}
            onSelect={(chosen) => edit.change({ who: chosen as WhoIsPaid })}
          />
          {who === 'all' && replaced > 0 && (
            <QelAlert
              status="WARNING"
              header={text('payroll.payees.all.replaced', countText(replaced))}
              text={text('payroll.payees.all.replacedText')}
              autoId={`${autoId}.replaced`}
            />
          )}
          {who === 'unpaid' && unpaid.length === 0 && <p>{text('payroll.payees.all.nobody')}</p>}
          {onLeave.length > 0 && (
            <QelAlert status="WARNING" header={text('payroll.payees.all.onLeave')} text={names(onLeave)} autoId={`${autoId}.onLeave`} />
          )}
          {unrated.length > 0 && (
            <QelAlert status="INFORMATION" header={text('payroll.payees.all.unrated')} text={names(unrated)} autoId={`${autoId}.unrated`} />
          )}
        </>
      )}
    </EditFrame>
  );
});
