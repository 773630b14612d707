import { today, yearOf } from '@vandrel/core/day';
import { QelField } from '@vandrel/framework/kit/field';
import { range } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { deliveryMethods } from '../../records/codes';
import { AddressField } from './address-field';
import { EmployeesField } from './employees-field';
import type { TicketFormProps } from './new-ticket';

/** The number of years for which the firm keeps W-2s. */
const yearsKept = 7;

export const ReprintForm = observer(function ReprintForm(props: TicketFormProps) {
  const { edit, company } = props;
  const thisYear = yearOf(today());
  const years = range(1, yearsKept + 1).map((ago) => `${thisYear - ago}`);
  return (
    <>
      <EmployeesField {...props} />
      <QelField
        {...edit.field('year')}
        label="tickets.year"
        empty="tickets.choose"
        options={years.map((year) => [year, year])}
        required
        error="tickets.yearMissing"
      />
      <QelField
        {...edit.field('deliveryMethod')}
        label="tickets.deliveryMethod"
        options={deliveryMethods.map((method) => [method, `tickets.delivery.${method}`])}
      />
      {edit.value.deliveryMethod === 'MAIL' && <AddressField edit={edit} caid={company.caid} />}
    </>
  );
});
