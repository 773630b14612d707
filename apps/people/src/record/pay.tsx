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
import type { PersonPay } from '@vandrel/people/records';
import { inAddress, peopleService, unlessRefused } from '../data/people-service';
import { NOTHING } from '../person/nothing';
import type { OpenPerson } from '../person/open-person';
import { Refused } from '../person/refused';
import type { Key } from '../texts/en';

const rates: Partial<Record<NonNullable<PersonPay['payType']>, Key>> = {
  HOURLY: 'people.pay.hourly',
  SALARY: 'people.pay.salary',
  CONTRACTOR: 'people.pay.contractor',
};
const money = (amount: string) => qelBigDecimalToCurrency(new BigDecimal(amount));

/** What somebody earns, and when that changes. */
export function Pay({ person: { key } }: OpenPerson) {
  const text = useText<Key>();
  const dates = useDates();
  const { load } = useController(() => loadOnce(() => unlessRefused(peopleService.pay(inAddress(key)))));
  return (
    <QelLoad load={load}>
      {(answer) => {
        if (typeof answer === 'string') return <Refused refusal={answer} />;
        const { payType, rate, lastRaiseDate, nextRaiseDate, earnedWageComponents = [] } = answer ?? {};
        return (
          <div className="people-record">
            <QelCard header={text('people.view.pay')}>
              <Facts>
                <Fact label={(payType && rates[payType]) ?? 'people.pay.rate'}>{rate ? money(rate) : text('people.pay.noRate')}</Fact>
                <Fact label="people.pay.lastRaise">{lastRaiseDate ? dates.day(lastRaiseDate) : NOTHING}</Fact>
                <Fact label="people.pay.nextRaise">{nextRaiseDate ? dates.day(nextRaiseDate) : NOTHING}</Fact>
              </Facts>
            </QelCard>
            {earnedWageComponents.map(({ workerPcId }) => (
              <PeoplePayactivScheduleContainerStandalone key={workerPcId} person={key} workerPcId={workerPcId} />
            ))}
          </div>
        );
      }}
    </QelLoad>
  );
}

const part = 'vandrel.people.payComponents.scheduledEntries';

/** What comes off the next pays of somebody who has drawn a part of them before payday. */
function PeoplePayactivScheduleContainerStandalone({ person, workerPcId }: { person: PersonKey; workerPcId: string }) {
  const text = useText<Key>();
  const dates = useDates();
  const { load } = useController(() => loadOnce(() => peopleService.scheduledEntries({ ...inAddress(person), workerPcId })));
  return (
    <QelCard header={text('people.schedule.title')} description={text('people.schedule.text')} autoId={`${part}.container`}>
      <QelLoad load={load} tries={3}>
        {(entries) => {
          if (entries.length === 0) return <p className="people-note">{text('people.schedule.empty')}</p>;
          return (
            <Facts align="end">
              {entries.map(({ payDate, amount }, at) => (
                <Fact key={at} label={dates.day(payDate) || NOTHING}>
                  {amount ? money(amount) : NOTHING}
                </Fact>
              ))}
            </Facts>
          );
        }}
      </QelLoad>
    </QelCard>
  );
}
