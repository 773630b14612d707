import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { PersonKey } from '@vandrel/people/person';
import { standaloneComponent } from '@vandrel/quon/view/standalone-component';
import { peopleService, personAddressParams } from '../data/people-service';
import { noValueText } from '../person/no-value-text';
import type { Key } from '../texts/en';

export const moneyText = (amount: string) => qelBigDecimalToCurrency(new BigDecimal(amount));

const autoId = 'vandrel.people.payComponents.scheduledEntries';

interface ScheduledDeductionsProps {
  person: Pick<PersonKey, 'ssoCaid' | 'weid'>;
  workerPcId: string;
}

/**
 * The amounts that will be deducted from the next paychecks, because the employee got a part of
 * their pay before payday.
 */
export function ScheduledDeductions({ person, workerPcId }: ScheduledDeductionsProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { load } = useController(() =>
    loadOnce(() => peopleService.scheduledEntries({ ...personAddressParams(person), workerPcId })),
  );
  return (
    <QelCard
      header={<span data-testid={`${autoId}.header.caption`}>{text('people.schedule.title')}</span>}
      description={
        <span data-testid={`${autoId}.header.description`}>{text('people.schedule.text')}</span>
      }
      autoId={`${autoId}.container`}
    >
      <QelLoad load={load} maxRetries={3}>
        {(entries) => {
          if (entries.length === 0)
            return <p className="people-note">{text('people.schedule.empty')}</p>;
          return (
            <Facts align="end">
              {entries.map(({ payDate, amount }, index) => (
                <Fact key={index} label={dates.day(payDate) || noValueText}>
                  {amount ? moneyText(amount) : noValueText}
                </Fact>
              ))}
            </Facts>
          );
        }}
      </QelLoad>
    </QelCard>
  );
}

/** The same component for other applications. They pass the person as context. */
export const PeoplePayactivScheduleContainerStandalone = standaloneComponent(
  'PeoplePayactivScheduleContainerStandalone',
  ScheduledDeductions,
  (
    _change,
    { caid: ssoCaid, workerPcId, weid }: { caid?: string; workerPcId?: string; weid?: string },
  ) => {
    if (!ssoCaid || !workerPcId || !weid) throw new Error('Context was not properly defined.');
    return { person: { ssoCaid, weid }, workerPcId };
  },
);
