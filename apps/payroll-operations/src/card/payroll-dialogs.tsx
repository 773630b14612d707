import type { DialogProps } from '@vandrel/framework/dialogs';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelCardList } from '@vandrel/framework/kit/rows';
import type { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { loadRights } from '@vandrel/framework/rights';
import { withPrefix } from '@vandrel/quon/test-ids';
import { canOpenReports } from '@vandrel/reporting/open-report';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { type ReactNode, useEffect, useState } from 'react';
import { appIds } from '../shared/app-ids';
import { AnnouncedLoad } from './announced-load';
import {
  openPayrollReports,
  openPayrollReview,
  openPayrollStart,
  tryToOpenApp,
} from './open-payroll';
import { payrollTileRightCodes } from './rights';
import type { Key } from './texts/en';
import type { PayrollTileController } from './tile-controller';
import type { TilePayPeriod } from './tile-service';

/** Dialogs are drawn outside the tile, so they get its data from here. */
export interface PayrollListDialogData {
  tile: PayrollTileController;
  caid: string;
}
type Props = DialogProps<PayrollListDialogData>;

export function UpcomingPayrolls({ data: { tile }, cancel }: Props) {
  const text = useText<Key>();
  const id = withPrefix('vandrel', 'app', 'dashboard', 'upcomingPayrolls');
  const toCenter = (
    <ZrtButton
      data-variant="inline"
      data-testid={id('goToPayrollCenter')}
      onClick={() => tryToOpenApp(appIds.PAYROLL_HTML)}
    >
      {text('payrollCard.toCenter')}
    </ZrtButton>
  );
  const buttonTextOf = ({ payPeriodStatusId: status }: TilePayPeriod): Key =>
    status === 'INITIAL' ? 'payrollCard.start' : 'payrollCard.resume';
  return (
    <Payrolls
      load={tile.upcoming}
      id={id}
      textPrefix="upcomingPayrolls"
      leading={toCenter}
      buttonTextOf={buttonTextOf}
      openPayroll={openPayrollStart}
      close={() => cancel()}
    />
  );
}

export function PreviousPayrolls({ data: { tile, caid }, cancel }: Props) {
  const text = useText<Key>();
  const id = withPrefix('vandrel', 'app', 'dashboard', 'previousPayrolls');
  const [canReport, setCanReport] = useState(false);
  useEffect(() => {
    let isOpen = true;
    const loadRight = async () => {
      const isVisible = await loadRights(caid, payrollTileRightCodes).then(
        ({ reports }) => reports.visible,
        () => false,
      );
      if (isOpen) setCanReport(isVisible);
    };
    void loadRight();
    return () => {
      isOpen = false;
    };
  }, [caid]);
  const reports = canReport && canOpenReports() && (
    <ZrtButton
      data-variant="inline"
      data-testid={id('goToAllPayrollReports')}
      onClick={openPayrollReports}
    >
      {text('payrollCard.reports')}
    </ZrtButton>
  );
  return (
    <Payrolls
      load={tile.previous}
      id={id}
      textPrefix="previousPayrolls"
      leading={reports}
      buttonTextOf={() => 'payrollLinks.view'}
      openPayroll={openPayrollReview}
      close={() => cancel()}
    />
  );
}

interface PayrollsProps {
  load: Load<TilePayPeriod[]>;
  id: ReturnType<typeof withPrefix>;
  textPrefix: 'upcomingPayrolls' | 'previousPayrolls';
  /** Shown at the other end of the dialog's footer. */
  leading: ReactNode;
  /** Returns the text of the button that opens the payroll. */
  buttonTextOf(payPeriod: TilePayPeriod): Key;
  openPayroll(payPeriod: TilePayPeriod): void;
  close(): void;
}

function Payrolls(props: PayrollsProps) {
  const { load, id, textPrefix, leading, buttonTextOf, openPayroll, close } = props;
  const text = useText<Key>();
  const dates = useDates();
  // Loads the list each time the dialog opens, as a payroll may have been started in the meantime.
  useEffect(() => void load.clearAndLoad(), [load]);
  const row = (payPeriod: TilePayPeriod, index: number) => {
    const autoId = (part: string) => id('payroll', `${index}`, part);
    const period = dates.period(payPeriod);
    return (
      <li key={payPeriod.payPeriodId}>
        <div>
          <strong data-testid={autoId('checkDate')}>
            {text('payrollCard.checkDate', dates.day(payPeriod.checkDate, 'weekday') || '–')}
          </strong>
          <dl>
            <dt data-testid={autoId('description.label')}>{text('payrollLinks.description')}</dt>
            <dd data-testid={autoId('description')}>{payPeriod.description}</dd>
            <dt data-testid={autoId('payPeriod.label')}>{text('payrollLinks.payPeriod')}</dt>
            <dd data-testid={autoId('payPeriod')}>{period}</dd>
          </dl>
        </div>
        <ZrtButton
          data-variant="inline"
          data-testid={autoId('goToPayroll')}
          onClick={() => openPayroll(payPeriod)}
        >
          {text(buttonTextOf(payPeriod))}
          <span className="sr-only">, {period}</span>
        </ZrtButton>
      </li>
    );
  };
  return (
    <DialogFrame
      title={<span data-testid={id('header')}>{text(`${textPrefix}.title`)}</span>}
      testId={id()}
      actions={
        <>
          {leading && <span className="payroll-dialog-leading">{leading}</span>}
          <ZrtButton data-variant="secondary" data-testid={id('close')} onClick={close}>
            {text('payrollLinks.close')}
          </ZrtButton>
        </>
      }
    >
      <AnnouncedLoad
        className="payroll-dialog"
        load={load}
        textPrefix={textPrefix}
        busyId={id('busy')}
        header={`${textPrefix}.failed`}
        maxRetries={3}
      >
        {(payPeriods) =>
          payPeriods.length > 0 ? (
            <QelCardList className="payroll-dialog-rows">{payPeriods.map(row)}</QelCardList>
          ) : (
            <p>{text(`${textPrefix}.empty`)}</p>
          )
        }
      </AnnouncedLoad>
    </DialogFrame>
  );
}
