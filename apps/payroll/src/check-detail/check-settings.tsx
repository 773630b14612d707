import { CalendarDate } from '@vandrel/framework/calendar-date';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { useText } from '@vandrel/framework/locale';
import { ZrtSwitch } from '@vandrel/zarnet/react/switch';
import { difference, union } from 'es-toolkit';
import { runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { CheckDayField, PayrollCheck } from '../model/payroll-check';
import { checkDetailAnalytics } from './check-detail-analytics';
import type { CheckDetailController } from './check-detail-controller';
import { Deposits } from './deposits';
import type { Key } from './texts/en';

interface SettingsProps {
  check: PayrollCheck;
  details: CheckDetailController;
}

const autoId = 'vandrel.app.payroll.drawer.checkDetail';

export const CheckSettings = observer(function CheckSettings({ check, details }: SettingsProps) {
  const text = useText<Key>();
  const { payrollSecurity, selectedPayPeriod } = details.state;
  const { visible = false, enableFull = false } = payrollSecurity?.directDepositPermissions ?? {};
  const hasDeposits = (visible || enableFull) && check.depositInstructions.length > 0;
  const isDeposited = !check.isDirectDepositBlocked && !details.isDDBlockedOnPP;
  // The card opens if an account has an error, so that the user sees what prevents the save.
  const isFaulty = check.depositInstructions.some((line) => line.hasFaults);
  /** The check's own dates, or else those of the payroll. */
  const days = () =>
    [
      check.overdStartDate ?? selectedPayPeriod?.startDate,
      check.overdEndDate ?? selectedPayPeriod?.endDate,
    ] as const;
  const [start, end] = days();
  const { unfinishedDays: unfinished } = check;
  const change = (name: CheckDayField) => (date: Date | null) =>
    runInAction(() => {
      check.unfinishedDays = date ? difference(unfinished, [name]) : union(unfinished, [name]);
      if (date) check[name] = CalendarDate.from(date);
      const [from, to] = days();
      check.invalidDateError =
        check.unfinishedDays.length > 0 || Boolean(from && to && from.day > to.day);
      check.edited();
    });
  return (
    <QelCard
      header="payroll.check.settings"
      autoId={`${autoId}.settings`}
      collapsible
      onToggle={(isOpen) => checkDetailAnalytics.toggleDates(isOpen)}
    >
      <div className="payroll-check-switches">
        {hasDeposits && (
          <Block
            name="deposit"
            isOn={isDeposited}
            isFixed={!details.isEditable || details.isDDBlockedOnPP}
            onChange={(isOn) => {
              check.isDirectDepositBlocked = !isOn;
            }}
          />
        )}
        <Block
          name="timeOff"
          isOn={!check.isTimeOffBlocked && !details.isTOABlockedOnPP}
          isFixed={!details.isEditable || details.isTOABlockedOnPP}
          onChange={(isOn) => {
            check.isTimeOffBlocked = !isOn;
            checkDetailAnalytics.blockTimeOff(!isOn);
          }}
        />
      </div>
      {hasDeposits && details.isDDBlockedOnPP && <p>{text('payroll.check.depositBlocked')}</p>}
      {details.isTOABlockedOnPP && <p>{text('payroll.check.timeOffBlocked')}</p>}
      {hasDeposits && (isDeposited || isFaulty) && <Deposits check={check} details={details} />}
      <div className="payroll-check-dates">
        <QelDatePicker
          label="payroll.check.from"
          autoId={`${autoId}.from`}
          value={(!unfinished.includes('overdStartDate') && start?.getDate()) || null}
          required
          disabled={!details.isEditable}
          error={
            check.invalidDateError && unfinished.length === 0
              ? 'payroll.check.datesTurned'
              : undefined
          }
          onChange={change('overdStartDate')}
        />
        <QelDatePicker
          label="payroll.check.to"
          autoId={`${autoId}.to`}
          value={(!unfinished.includes('overdEndDate') && end?.getDate()) || null}
          required
          disabled={!details.isEditable}
          onChange={change('overdEndDate')}
        />
      </div>
    </QelCard>
  );
});

interface BlockProps {
  name: 'deposit' | 'timeOff';
  isOn: boolean;
  isFixed: boolean;
  onChange(isOn: boolean): void;
}

function Block({ name, isOn, isFixed, onChange }: BlockProps) {
  const text = useText<Key>();
  return (
    <ZrtSwitch
      data-vndlautoid={`${autoId}.${name}`}
      checked={isOn}
      disabled={isFixed}
      onZrtEventSwitchChange={({ detail }) => onChange(detail)}
    >
      {text(`payroll.check.${name}`)}
    </ZrtSwitch>
  );
}
