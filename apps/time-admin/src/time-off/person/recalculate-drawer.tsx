import '../time-off.css';
import { type Day, daysBetween } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { sendNotice } from '@vandrel/time/notices';
import { observer } from 'mobx-react-lite';
import type { TimeOffPersonDrawerContext } from '../environment';
import { drawerAnalytics, leaveTrackingOptions } from './drawer-analytics';
import { type PayType, PlainTypeField } from './type-field';

const textPrefix = 'vandrel.app.time.admin.timeOff';

export interface RecalculatedBalance {
  payTypeName: string;
  from: Day;
}
export interface RecalculateDrawerContext extends TimeOffPersonDrawerContext {
  onDone(what: RecalculatedBalance): void;
}
interface Entered {
  types: readonly PayType[];
  type: string;
  from: Day;
}

const recalculateDrawer = () => {
  const { recalculate: recalculateAnalytics } = drawerAnalytics;
  return new EditDrawer<Entered, RecalculateDrawerContext>({
    async open({ person: { account, userId: TLRUserID, today, weid } }) {
      recalculateAnalytics.opened(weid);
      const { PayTypes = [] } = await account.call(
        'ADMIN.TIMEOFFADMIN.TIMEOFFPOLICY.GET_EMPLOYEE_ACTIVE_TIMEOFFPOLICY_PAYTYPES',
        {
          TLRUserID,
        },
      );
      return { types: PayTypes, type: '', from: today };
    },
    async save({ types, type, from }, { person, onDone }) {
      const { account, userId, today, weid } = person;
      const { PayTypeID, PayTypeName = '' } = types.find(
        (payType) => payType.PayTypeID === Number(type),
      )!;
      const report = (isDone: boolean) =>
        recalculateAnalytics.saved(weid, PayTypeName, isDone, {
          timeSpan: `${daysBetween(from, today)} Days`,
        });
      const params = { TLRUserID: userId, PayTypeID, RecalculateFrom: from };
      await trackOutcome(
        account.call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.RECALCULATE_TIME_OFF_BALANCE', params),
        report,
      );
      onDone({ payTypeName: PayTypeName, from });
      sendNotice('TIME_OFF_CHANGED', { userId });
    },
    toast: `${textPrefix}.recalculate.done`,
    ...leaveTrackingOptions(recalculateAnalytics),
  });
};

export const RecalculateBalanceDrawer = observer(function RecalculateBalanceDrawer() {
  const edit = useController(recalculateDrawer);
  const { person } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.recalculate`}
      subtitle={person?.name}
      save={`${textPrefix}.recalculate.do`}
    >
      {({ types }) => (
        <div className="days-off-drawer">
          <PlainTypeField {...edit.field('type')} types={types} />
          <DayField
            {...edit.field('from')}
            label={`${textPrefix}.recalculate.from`}
            required
            max={person!.today}
          />
        </div>
      )}
    </EditDrawerFrame>
  );
});
