import '../person/person.css';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import type { EnteredPay } from '@vandrel/people/adding';
import type { PersonKey } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import { PayFields } from '../adding/pay-fields';
import { amountIn } from '../adding/worker-form';
import { peopleService, personAddressParams } from '../data/people-service';

export interface PayDrawerContext {
  person: PersonKey;
  name: string;
  typed: EnteredPay;
  isContractor: boolean;
}

const formOf = ({ amount, per }: EnteredPay) => ({ pay: amount, per });

const payDrawer = () =>
  new EditDrawer({
    open: ({ typed }: PayDrawerContext) => formOf(typed),
    async loadCurrent({ person }) {
      const pay = await peopleService.pay(personAddressParams(person));
      // The pay can't be corrected here any more after it was used in a payroll.
      if (!pay?.typed) throw objection('people.pay.elsewhere');
      return formOf(pay.typed);
    },
    save: ({ pay, per }, { person }) =>
      peopleService.savePay(personAddressParams(person), { amount: amountIn(pay)!, per }),
    toast: 'people.edit.saved',
  });

/** The drawer that corrects the pay of a person who hasn't been paid yet. */
export const PayDrawer = observer(function PayDrawer() {
  const edit = useController(payDrawer);
  return (
    <EditDrawerFrame edit={edit} title="people.pay.edit" subtitle={edit.context?.name}>
      {() => (
        <PayFields
          pay={edit.field('pay')}
          per={edit.context!.isContractor ? undefined : edit.field('per')}
          required
        />
      )}
    </EditDrawerFrame>
  );
});
