import '../time-off.css';
import './batch.css';
import { workingCompany } from '@vandrel/framework/global-state';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import {
  loadManyPeopleEnvironment,
  type ManyAction,
  type ManyPeopleEnvironment,
  ManyPeopleFrame,
} from '@vandrel/time/many-people-frame';
import { pickBy } from 'es-toolkit';
import { openAfterBatch } from '../../open-stage';
import { timeOffRights } from '../environment';
import { importAccrualsAction } from './accruals';
import {
  adjustBalancesAction,
  pauseAccrualsAction,
  recalculateBalancesAction,
  scheduleTimeOffAction,
} from './actions';
import { type BatchFlags, batchFlags } from './flags';

/** Returns the changes that the user may make. The keys are the time service's names for them. */
function actionsFor(flags: Partial<BatchFlags>): Record<string, ManyAction> {
  const {
    ScheduleTimeOff,
    AdjustBalances,
    PauseAcrual,
    RecalculateBalances,
    AnchorPoint = false,
    ImportAccrualData,
  } = flags;
  return {
    ...(AdjustBalances && { ADJUST_BALANCES: adjustBalancesAction(AnchorPoint) }),
    ...(ScheduleTimeOff && { SCHEDULE_TIMEOFF: scheduleTimeOffAction }),
    ...(PauseAcrual && { PAUSE_ACCRUALS: pauseAccrualsAction }),
    ...(RecalculateBalances && { RECALCULATE_BALANCES: recalculateBalancesAction }),
    ...(ImportAccrualData && { IMPORT_ACCRUAL_DATA: importAccrualsAction }),
  };
}

interface ChangesProps {
  host: ManyPeopleEnvironment;
  actions: Record<string, ManyAction>;
}

const Changes = ({ host, actions }: ChangesProps) => (
  <ManyPeopleFrame
    address="timeOffBatch"
    title="vandrel.app.time.admin.timeOff.batch"
    host={host}
    actions={actions}
    leave={(done) => openAfterBatch('TIME_OFF', done)}
  />
);

/**
 * The application that changes time off for many employees. The flags in its context can only
 * remove rights that the user has, never add any, as they may come from a link.
 */
export const BatchActionHomeApp = withLazyloadBoundary<
  ChangesProps,
  [{ FAT?: Partial<BatchFlags> }?]
>(Changes, {
  mapLoadToProps: async (given) => {
    const host = await loadManyPeopleEnvironment(workingCompany());
    const ownFlags = batchFlags(timeOffRights(host.access));
    const allowedFlags = given?.FAT;
    const flags = allowedFlags
      ? pickBy(ownFlags, (isOwn, name) => isOwn && allowedFlags[name] === true)
      : ownFlags;
    return { host, actions: actionsFor(flags) };
  },
});
