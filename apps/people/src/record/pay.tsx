import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { EventingService, sendEvent } from '@vandrel/framework/eventing';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { rateText } from '@vandrel/framework/money';
import { PEOPLE } from '@vandrel/people/adding';
import { nameOf, type PersonKey } from '@vandrel/people/person';
import type { PersonPay } from '@vandrel/people/records';
import { peopleService, personAddressParams } from '../data/people-service';
import { noValueText } from '../person/no-value-text';
import type { PersonViewProps } from '../person/person-view-props';
import type { Key } from '../texts/en';
import { moneyText, ScheduledDeductions } from './scheduled-deductions';

const rateLabels: Partial<Record<NonNullable<PersonPay['payType']>, Key>> = {
  HOURLY: 'people.pay.hourly',
  SALARY: 'people.pay.salary',
  CONTRACTOR: 'people.pay.contractor',
};

/** Returns the formatted rate. Hourly rates can have fractions of a cent. */
function formattedRate({ payType, rate }: PersonPay): string | undefined {
  if (!rate) return undefined;
  return payType === 'HOURLY' ? rateText(rate) : moneyText(rate);
}

const payOf = async (person: PersonKey): Promise<PersonPay> =>
  (await peopleService.pay(personAddressParams(person))) ?? {};

const missingRates = 'MissingPayrateRemediationApp';
const classicPortal = 'VANDREL_CLASSIC_PORTAL_REQUESTED';

/** Tells where to change a rate that payroll already uses. */
function ChangedElsewhere({
  person: { ssoCaid },
  isMissing,
}: {
  person: PersonKey;
  isMissing: boolean;
}) {
  const eventing = inject(EventingService);
  if (isMissing && isAppAvailable(missingRates)) {
    return (
      <QelAlert status="INFORMATION" text="people.pay.missing">
        <QelAppButton
          app={missingRates}
          from="people.title"
          caid={ssoCaid}
          kind="tertiary"
          size="small"
          text="people.pay.enter"
        />
      </QelAlert>
    );
  }
  return (
    <QelAlert status="INFORMATION" text="people.pay.elsewhere">
      {eventing.hasSubscriber(classicPortal) && (
        <QelButton
          kind="tertiary"
          size="small"
          text="people.pay.classic"
          onClick={() => sendEvent('vandrel.app.party', classicPortal)}
        />
      )}
    </QelAlert>
  );
}

export function Pay({ person: { key, names }, rights }: PersonViewProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { load } = useController(() => loadOnce(() => payOf(key), { follows: PEOPLE }));
  return (
    <QelLoad load={load}>
      {(pay) => {
        const { payType, rate, lastRaiseDate, nextRaiseDate, typed } = pay;
        const { earnedWageComponents = [] } = pay;
        const isContractor = payType === 'CONTRACTOR';
        const edit = () =>
          openDrawer('vandrel.app.party.drawer.pay', {
            person: key,
            name: nameOf(names),
            typed: typed!,
            isContractor,
          });
        return (
          <div className="people-record">
            <QelCard
              header="people.view.pay"
              headerActions={
                typed && <QelButton kind="tertiary" text="people.pay.edit" onClick={edit} />
              }
            >
              <Facts>
                <Fact label={(payType && rateLabels[payType]) ?? 'people.pay.rate'}>
                  {formattedRate(pay) || text('people.pay.noRate')}
                </Fact>
                <Fact label="people.pay.lastRaise">
                  {lastRaiseDate ? dates.day(lastRaiseDate) : noValueText}
                </Fact>
                <Fact label="people.pay.nextRaise">
                  {nextRaiseDate ? dates.day(nextRaiseDate) : noValueText}
                </Fact>
              </Facts>
            </QelCard>
            {!typed && rights.pay.isEnabled && (
              <ChangedElsewhere person={key} isMissing={!rate && !isContractor} />
            )}
            {earnedWageComponents.map(({ workerPcId }) => (
              <ScheduledDeductions key={workerPcId} person={key} workerPcId={workerPcId} />
            ))}
          </div>
        );
      }}
    </QelLoad>
  );
}
