import { QelCard } from '@vandrel/framework/kit/card';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelField, QelRadios } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { contributionTypes } from '../shared/contribution-records';
import { existingContributionFor } from './contributions';
import { ids } from './ids';
import type { NewContribution } from './new-contribution';
import { type EnteredOrder, isYearEndMatch, type OrderFacts, readAmount } from './order';
import { formatPeriod, frequencies, periodsOf } from './periods';
import type { Key } from './texts/en';

/** The form for the type, amount and period of a contribution. */
export const OrderForm = observer(function OrderForm({
  contribution,
}: {
  contribution: NewContribution;
}) {
  const { edit, order, known, allocation } = contribution;
  return (
    <QelCard header="retirement.make.card" description="retirement.make.cardText">
      <EditFields
        edit={edit}
        save={allocation ? undefined : 'retirement.make.workOut'}
        autoId={ids.PLAN_INFO.ER_CONTRIBUTIONS.CHOOSE_CONTRIBUTION.WORK_OUT}
      >
        {() => <Fields edit={edit} order={order} orderFacts={known} />}
      </EditFields>
    </QelCard>
  );
});

interface FieldsProps {
  edit: NewContribution['edit'];
  order: EnteredOrder;
  orderFacts: OrderFacts;
}

function Fields({ edit, order, orderFacts }: FieldsProps) {
  const text = useText<Key>();
  const { type, inputType, inputPeriod, allocationFrequency } = order;
  const isMatch = isYearEndMatch(order);
  const isPercentage = inputType === 'Percentage';
  const periods = periodsOf(allocationFrequency, orderFacts.today).map((period) => {
    const name = formatPeriod(period);
    const isTaken =
      existingContributionFor(orderFacts.existingContributions, { type, ...period }) !== undefined;
    return { code: period.code, name: isTaken ? text('retirement.make.given', name) : name };
  });
  return (
    <>
      {orderFacts.isMatchAllowed && (
        <QelRadios
          {...edit.field('type')}
          label="retirement.make.type"
          options={[
            [contributionTypes.profit_share, 'retirement.make.profit_share' satisfies Key],
            [contributionTypes.discretionary_year_end_match, 'retirement.make.match' satisfies Key],
          ]}
        />
      )}
      <QelRadios
        {...edit.field('inputType')}
        label="retirement.make.inputType"
        options={[
          [
            'Percentage',
            (isMatch
              ? 'retirement.make.percentOfDeferrals'
              : 'retirement.make.percentOfPay') satisfies Key,
          ],
          ['Dollar', 'retirement.make.dollars' satisfies Key],
        ]}
      />
      <div className="retirement-make-fields">
        <QelFigureField
          {...edit.field('inputAmount')}
          required
          label={isPercentage ? 'retirement.make.percent' : 'retirement.make.amount'}
          read={(entered) => readAmount(entered, inputType)}
          error={isPercentage ? 'retirement.make.percentWrong' : 'retirement.make.amountWrong'}
        />
        {!isMatch && (
          <QelField
            {...edit.field('allocationFrequency')}
            label="retirement.make.frequency"
            options={frequencies.map((one) => [one, `retirement.make.${one}` satisfies Key])}
          />
        )}
        <QelField
          key={allocationFrequency}
          {...edit.field('inputPeriod')}
          value={inputPeriod}
          label="retirement.make.period"
          options={periods.map(({ code, name }) => [code, name])}
        />
      </div>
    </>
  );
}
