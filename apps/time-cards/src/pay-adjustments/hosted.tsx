import type { Day } from '@vandrel/core/day';
import { today } from '@vandrel/core/day';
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
import { dayIn, endOf, startOf } from '@vandrel/time/clock';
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

const idPrefix = 'vandrel.app.time.card.adjustments';

interface Hosted {
  context: OpenPersonRecords;
}
async function contextOf(
  account: TimeAccount,
  person: TimePerson,
  from: Day,
  to: Day,
): Promise<OpenPersonRecords> {
  // The user's rights can change during the session, so they are loaded again.
  account.forget('access');
  const [preference, access] = await Promise.all([account.preference(), account.access()]);
  return {
    account,
    preference,
    access,
    person,
    period: { from, to },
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
export const PayAdjustmentsCard = observer(function PayAdjustmentsCard({ context }: Hosted) {
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place);
  const { records } = useController(() => following(context));
  return (
    <div ref={place} className="card-stage-view">
      {isNarrow !== undefined &&
        (isNarrow && records.isOnPage ? (
          <AdjustmentPage adjustments={records} />
        ) : (
          <AdjustmentsView adjustments={records} isOnPhone={isNarrow} />
        ))}
    </div>
  );
});
function following(context: OpenPersonRecords | undefined, records = new Adjustments(olderKind)) {
  const connect = () => {
    records.show(context);
    return records.list.end;
  };
  return { records, connect };
}

/** The pay adjustments of one employee, as a card in the older time card. */
export const PayAdjustmentDetailsView = withLazyloadBoundary<Hosted, [PayAdjustmentDetailsArgs]>(
  PayAdjustmentsCard,
  {
    mapLoadToProps: async (given) => {
      const { globalState, tcDetailContext } = given;
      const { fromDate, toDate } = tcDetailContext.dateNavigatorModel;
      const account = timeAccount(workingCompany(globalState.proposed));
      return {
        context: await contextOf(
          account,
          tcDetailContext.nameColumnInfo,
          dayIn(fromDate),
          dayIn(toDate),
        ),
      };
    },
  },
);

function adding(account: TimeAccount) {
  const records = new Adjustments(usualKind);
  const choosing = new Action(async (person: TimePerson) => {
    records.show(await contextOf(account, person, today(), today()));
    await records.openEditor();
  });
  return { ...following(undefined, records), choosing };
}

/** The page for a new adjustment. The user first chooses the employee. */
const AddPage = observer(function AddPage({ account }: { account: TimeAccount }) {
  const text = useText<Key>();
  const { records, choosing } = useController(() => adding(account));
  const { context, editor } = records;
  const people = async () => {
    const now = today();
    const { Employees } = await account.call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', {
      fromDate: startOf(now),
      toDate: endOf(now),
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
        titleKey={`${idPrefix}.add`}
        information={
          editor && context
            ? lastNameFirst(context.person.LastName, context.person.FirstName)
            : text(`${idPrefix}.for`)
        }
      />
      {editor ? (
        <AdjustmentForm editor={editor} onCancel={records.askToLeave} />
      ) : (
        <PersonPicker
          label={`${idPrefix}.for`}
          load={people}
          onChange={({ person }) => void choosing.run(person)}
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
