import { dates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import { translator, useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { AdjustmentAuditEntry, PersonAdjustment } from '@vandrel/time/person-adjustments';
import { compact } from 'es-toolkit';
import { showChanges } from '../person-records/changes-dialog';
import type { OpenPersonRecords } from '../person-records/person-records';
import { nameUnits } from '../person-records/place-name';
import type { AdjustmentRights } from './adjustment-list';
import { type Difference, differencesOf } from './history';
import type { Key } from './texts/en';

const textOf = translator();

const textPrefix = 'vandrel.app.time.card.adjustments';

export function showAdjustmentHistory(
  { account, preference, person: { UserID } }: OpenPersonRecords,
  { canSeeRates }: AdjustmentRights,
  row: PersonAdjustment,
): void {
  const { PayAdjustmentDataID, PayAdjustmentType, PayAdjustmentDate } = row;
  const dayOf = (day?: string) => dates.day(dayIn(day), 'shortWeekday');
  const unassigned = textOf('app.time.shared.unassigned');
  showChanges<AdjustmentAuditEntry>({
    title: [PayAdjustmentType, dayOf(PayAdjustmentDate)].filter(Boolean).join(', '),
    load: async () => {
      const request = { UserID, PayAdjustmentDataID };
      const { PayAdjustmentHistory = [] } = await account.call(
        'ADMIN.TIMECARD.GET_PAY_ADJUSTMENT_HISTORY',
        request,
      );
      const sides = PayAdjustmentHistory.flatMap(({ AuditData }) => [
        AuditData?.DataBeforeAction,
        AuditData?.DataAfterAction,
      ]);
      await nameUnits(account, compact(sides));
      return PayAdjustmentHistory;
    },
    kindOf: ({ AuditData }) => (AuditData?.DataBeforeAction?.PayAdjustment ? 'edited' : 'added'),
    draw: ({ AuditData: { DataBeforeAction = {}, DataAfterAction = {} } = {} }) => {
      const options = { canSeeRates, unassigned, dayOf };
      const differences = differencesOf(DataBeforeAction, DataAfterAction, options);
      return <Differences differences={differences} />;
    },
    preference,
    testId: 'vandrel.app.time.timecard.payadjustment.history',
  });
}

function Differences({ differences }: { differences: readonly Difference[] }) {
  const text = useText<Key>();
  const valueOrHidden = (value: string | null) => value ?? <HiddenValue />;
  return (
    <Facts>
      {differences.map(({ field, before, after }) => (
        <Fact key={field} label={`${textPrefix}.field.${field}` satisfies Key}>
          <span className="sr-only">{text(`${textPrefix}.before`)} </span>
          {valueOrHidden(before)} <span aria-hidden="true">→</span>{' '}
          <span className="sr-only">{text(`${textPrefix}.after`)} </span>
          {valueOrHidden(after)}
        </Fact>
      ))}
    </Facts>
  );
}
