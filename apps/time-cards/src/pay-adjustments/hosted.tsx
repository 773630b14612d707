import { type DayRange, today } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { PersonPicker } from '@vandrel/framework/kit/person-picker';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { dayEndWallClock, dayIn, dayStartWallClock } from '@vandrel/time/clock';
import { type TimePerson, withoutPeopleLackingId } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import type { OpenPersonRecords } from '../person-records/person-records';
import { AdjustmentForm } from './adjustment-form';
import { olderKind, usualKind } from './adjustment-list';
import { Adjustments } from './adjustments';
import { AdjustmentPage, AdjustmentsView } from './adjustments-view';
import { adjustmentTestIds as ids } from './test-ids';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.adjustments';

interface PayAdjustmentsCardProps {
  context: OpenPersonRecords;
}
async function loadContext(
  account: TimeAccount,
  person: TimePerson,
  period: DayRange,
): Promise<OpenPersonRecords> {
  // The user's rights can change during the session, so they are loaded again.
  account.forget('access');
  const [preference, access] = await Promise.all([account.preference(), account.access()]);
  return {
    account,
    preference,
    access,
    person,
    period,
    lockOn: () => undefined,
    onChange: async () => undefined,
  };
}

/** The data that the older time card passes to its card of pay adjustments. */
export interface PayAdjustmentDetailsArgs {
  globalState: Pick<StateChange, 'proposed'>;
  tcDetailContext: {
    nameColumnInfo: TimePerson;
    dateNavigatorModel: { fromDate: string; toDate: string };
  };
  /** Has no effect: each load requests the list again. */
  reloadPayAdjustmentView?: boolean;
}

/** The pay adjustments card, without the loading by its host. */
export const PayAdjustmentsCard = observer(function PayAdjustmentsCard({
  context,
}: PayAdjustmentsCardProps) {
  const card = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(card);
  const { records } = useController(() => recordsOf(context));
  return (
    <div ref={card} className="card-stage-view">
      {isNarrow !== undefined &&
        (isNarrow && records.isOnPage ? (
          <AdjustmentPage adjustments={records} />
        ) : (
          <AdjustmentsView adjustments={records} isOnPhone={isNarrow} />
        ))}
    </div>
  );
});
function recordsOf(context: OpenPersonRecords) {
  const records = new Adjustments(olderKind);
  const connect = () => {
    records.show(context);
    return records.list.end;
  };
  return { records, connect };
}

/** The pay adjustments of one employee, as a card in the older time card. */
export const PayAdjustmentDetailsView = withLazyloadBoundary<
  PayAdjustmentsCardProps,
  [PayAdjustmentDetailsArgs]
>(PayAdjustmentsCard, {
  mapLoadToProps: async (loadArgs) => {
    const { globalState, tcDetailContext } = loadArgs;
    const { fromDate, toDate } = tcDetailContext.dateNavigatorModel;
    const account = timeAccount(workingCompany(globalState.proposed));
    const period = { from: dayIn(fromDate), to: dayIn(toDate) };
    return { context: await loadContext(account, tcDetailContext.nameColumnInfo, period) };
  },
});

function newAdjustment(account: TimeAccount) {
  const records = new Adjustments(usualKind);
  const choosingPerson = new Action(async (person: TimePerson) => {
    const context = await loadContext(account, person, { from: today(), to: today() });
    records.show(context);
    await records.openEditor();
  });
  return { records, choosingPerson, connect: () => records.list.end };
}

/** The page for a new adjustment. The user first chooses the employee. */
const AddPage = observer(function AddPage({ account }: { account: TimeAccount }) {
  const text = useText<Key>();
  const { records, choosingPerson } = useController(() => newAdjustment(account));
  const { context, editor } = records;
  const loadPeople = async () => {
    const now = today();
    const { Employees } = await account.call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', {
      fromDate: dayStartWallClock(now),
      toDate: dayEndWallClock(now),
      filterID: 0,
    });
    return withoutPeopleLackingId(Employees).map((person) => ({
      person,
      id: `${person.UserID}`,
      name: lastNameFirst(person.LastName, person.FirstName),
      detail: person.EmpIdentifier,
    }));
  };
  return (
    <div data-testid={ids.app}>
      <QelUnifiedHeader
        titleKey={`${textPrefix}.add`}
        information={
          editor && context
            ? lastNameFirst(context.person.LastName, context.person.FirstName)
            : text(`${textPrefix}.for`)
        }
      />
      {editor ? (
        <AdjustmentForm editor={editor} onCancel={records.askToLeave} />
      ) : (
        <PersonPicker
          label={`${textPrefix}.for`}
          load={loadPeople}
          onChange={({ person }) => void choosingPerson.run(person)}
        />
      )}
    </div>
  );
});

export const PayAdjustmentAddEditApp = withLazyloadBoundary(AddPage, {
  mapLoadToProps: () => ({
    account: timeAccount(),
  }),
});
