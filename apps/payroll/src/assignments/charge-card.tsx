import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { observer } from 'mobx-react-lite';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { assignmentReports } from './assignment-analytics';
import { RowFields } from './row-fields';
import { isSpread, rowKinds, shownIn } from './shown';

const autoId = 'vandrel.app.payroll.drawer.checkDetail';

/** What a check is charged to, among its other details. */
export const ChargeCard = observer(function ChargeCard({ check, isEditable }: { check: PayrollCheck; isEditable: boolean }) {
  if (rowKinds().length === 0) return null;
  const drawers = inject(PayrollDrawerHelper);
  const showSpread = () => {
    assignmentReports.openSpread(check);
    void drawers.openAutoDistributionDrawer({ selectedCheck: check, fromDrawer: true, isGrid: false });
  };
  return (
    <QelCard header="payroll.charge.title" autoId={`${autoId}.charge`}>
      <RowFields check={check} isEditable={isEditable} autoId={`${autoId}.charge`} />
      <div className="payroll-charge-actions">
        <QelButton
          kind="tertiary"
          size="small"
          text="payroll.charge.more"
          autoId={`${autoId}.assignments`}
          onClick={() => void drawers.openAssignmentsDrawer({ check })}
        />
        {check.addsToPayEarnings.some((line) => isSpread(check, line)) && (
          <QelButton
            kind="tertiary"
            size="small"
            text="payroll.charge.viewAuto"
            autoId={`${autoId}.autoDistribution`}
            onClick={showSpread}
          />
        )}
      </div>
    </QelCard>
  );
});

/** Where a check has several rows, each of its earnings says what it is charged to. */
export const Charged = observer(function Charged({ check, line }: { check: PayrollCheck; line: PayComponent }) {
  const kinds = rowKinds().filter((kind) => kind !== 'local' && kind !== 'state');
  if (kinds.length === 0 || check.rowCount === 1 || line.kind !== 'earning') return null;
  const texts = kinds.map((kind) => shownIn(kind, { check, row: line.displaySeq, line })).filter(Boolean);
  return <small>{texts.join(' · ')}</small>;
});
