import { onBroadcast } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { openFrom } from '@vandrel/framework/way-back';
import { REVIEWS_CHANGED } from '../reviews/data/reviews-service';
import type { HrCenterEntryContext } from '../stage/entry';
import { assessments, isAcknowledged } from './assessments-service';
import type { Key } from './texts/en';

const context: HrCenterEntryContext = { viewId: 'prEmployeeView' };
// The stage says itself why it stays as it is.
const open = () =>
  void openFrom('hr.toDashboard', () => inject(GlobalStateService).setState({ app: 'HRO_EMP' }, context)).catch(() => undefined);

/** On people's own dashboard: how much of their reviews waits for them. */
export function OwnReviewsTile() {
  const text = useText<Key>();
  const waiting = useTile({
    async load({ caid }) {
      const [toReview, toAcknowledge] = await Promise.all([
        assessments.toReview(caid),
        isAcknowledged() ? assessments.toAcknowledge(caid) : [],
      ]);
      return toReview.length + toAcknowledge.length;
    },
    onChange: (changed) => onBroadcast(REVIEWS_CHANGED, changed),
  });
  if (waiting === undefined) return null;
  const said = waiting === 1 ? text('assessments.waiting.one') : text('assessments.waiting', waiting);
  return (
    <QelCard
      header={text('assessments.employee')}
      description={waiting > 0 ? said : text('assessments.waiting.none')}
      actions={<QelButton kind="tertiary" text="assessments.employee.open" onClick={open} />}
    />
  );
}
