import '../time-off.css';
import './batch.css';
import { workingCompany } from '@vandrel/framework/global-state';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { loadManyPeopleEnvironment, type ManyAction, type ManyPeopleEnvironment, ManyPeopleFrame } from '@vandrel/time/many-people-frame';
import { pickBy } from 'es-toolkit';
import { Fragment } from 'react';
import { openAfterBatch } from '../../open-stage';
import { timeOffRights } from '../environment';
import { importAccrualsAction } from './accruals';
import { adjustBalancesAction, pauseAccrualsAction, recalculateBalancesAction, scheduleTimeOffAction } from './actions';
import { type BatchFlags, batchFlags } from './flags';

/** By the names that the time service has for them. */
function actionsFor(flags: Partial<BatchFlags>): Record<string, ManyAction> {
  const { ScheduleTimeOff, AdjustBalances, PauseAcrual, RecalculateBalances, AnchorPoint = false, ImportAccrualData } = flags;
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

/** One change of time off for many people. What the host says of it can only take away from the user's own rights: a link may say it, too. */
export const BatchActionHomeApp = withLazyloadBoundary<ChangesProps, [{ FAT?: Partial<BatchFlags> }?]>(Changes, Fragment, async (given) => {
  const host = await loadManyPeopleEnvironment(workingCompany());
  const own = batchFlags(timeOffRights(host.access));
  const flags = given?.FAT;
  return { host, actions: actionsFor(flags ? pickBy(own, (may, name) => may && flags[name] === true) : own) };
});
