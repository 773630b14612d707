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
  const areDepositsFaulty = check.depositInstructions.some((line) => line.hasFaults);
  /** Returns the check's own dates, or else those of the payroll. */
  const currentDates = () => ({
    start: check.overdStartDate ?? selectedPayPeriod?.startDate,
    end: check.overdEndDate ?? selectedPayPeriod?.endDate,
  });
  const { start, end } = currentDates();
  const { unfinishedDays } = check;
  const changeDate = (name: CheckDayField, date: Date | null) =>
    runInAction(() => {
      check.unfinishedDays = date
        ? difference(unfinishedDays, [name])
        : union(unfinishedDays, [name]);
      if (date) check[name] = CalendarDate.from(date);
      const dates = currentDates();
      const isInWrongOrder = Boolean(dates.start && dates.end && dates.start.day > dates.end.day);
      check.invalidDateError = check.unfinishedDays.length > 0 || isInWrongOrder;
      check.afterEdit();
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
          <SettingSwitch
            name="deposit"
            isOn={isDeposited}
            isFixed={!details.isEditable || details.isDDBlockedOnPP}
            onChange={(isOn) => {
              check.isDirectDepositBlocked = !isOn;
            }}
          />
        )}
        <SettingSwitch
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
      {hasDeposits && (isDeposited || areDepositsFaulty) && (
        <Deposits check={check} details={details} />
      )}
      <div className="payroll-check-dates">
        <QelDatePicker
          label="payroll.check.from"
          autoId={`${autoId}.from`}
          value={(!unfinishedDays.includes('overdStartDate') && start?.getDate()) || null}
          required
          disabled={!details.isEditable}
          error={
            check.invalidDateError && unfinishedDays.length === 0
              ? 'payroll.check.datesTurned'
              : undefined
          }
          onChange={(date) => changeDate('overdStartDate', date)}
        />
        <QelDatePicker
          label="payroll.check.to"
          autoId={`${autoId}.to`}
          value={(!unfinishedDays.includes('overdEndDate') && end?.getDate()) || null}
          required
          disabled={!details.isEditable}
          onChange={(date) => changeDate('overdEndDate', date)}
        />
      </div>
    </QelCard>
  );
});

interface SettingSwitchProps {
  name: 'deposit' | 'timeOff';
  isOn: boolean;
  isFixed: boolean;
  onChange(isOn: boolean): void;
}

function SettingSwitch({ name, isOn, isFixed, onChange }: SettingSwitchProps) {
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
