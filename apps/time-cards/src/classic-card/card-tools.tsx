import { useAction } from '@vandrel/framework/action';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { agreed } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { dayEndWallClock, dayStartWallClock } from '@vandrel/time/clock';
import { YesNoMessage } from '@vandrel/time/messages';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { observer } from 'mobx-react-lite';
import { failurePlace, hasApprovedTime } from '../details/card-actions';
import { detailsRights, type OpenTimeCard } from '../details/entry/card-context';
import { changeCard } from '../details/entry/change-card';
import { ApprovePeriod } from '../details/stage';
import type { CardStage } from '../details/stage-controller';
import { canChooseRole, chooseRole, roleTexts } from '../summary/approval-role';
import type { Key as SummaryKey } from '../summary/texts/en';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.classic';
const testIdPrefix = 'vandrel.app.time.timecarddetails.stage.more';

async function calculate(context: OpenTimeCard, { from, to }: ShownPeriod) {
  const request = {
    UserID: context.person.UserID,
    TransactionDateTime: dayStartWallClock(from),
    TransactionEndDateTime: dayEndWallClock(to),
  };
  const step = { transaction: 'ADMIN_TIMECARD_DETAILS_REPROCESS' };
  await changeCard(context, () =>
    context.account.call('ADMIN.TIMETRACK.TIMECARD.PROCESS_TIMECARD_DIRECT', request, step),
  );
  await toast(`${textPrefix}.calculated`);
}

export const CardTools = observer(function CardTools({ stage }: { stage: CardStage }) {
  const text = useText<Key | SummaryKey>();
  const calculating = useAction(calculate, failurePlace);
  const { details, approval, access } = stage;
  const canUnapprove = approval.approver.canApproveTime && hasApprovedTime(details.card.value);
  const unapprove = async () => {
    const labels = { yes: `${textPrefix}.takeBack.yes`, no: 'qel.core.label.cancel' };
    const question = new YesNoMessage(
      `${textPrefix}.takeBack.text` satisfies Key,
      `${textPrefix}.takeBack` satisfies Key,
      labels,
      { isError: true },
    );
    const isConfirmed = await agreed(question, { autoid: 'confirmUnapprove', showClose: false });
    if (isConfirmed) await approval.unapprovingPeriod.run(stage.context, details.period);
  };
  if (!stage.rights.view) return null;
  const role = roleTexts[approval.approver.roleCode];
  const options = [
    detailsRights(access).edit && {
      text: `${textPrefix}.calculate`,
      autoId: `${testIdPrefix}.calculate`,
      disabled: calculating.isRunning,
      onClick: () => calculating.run(stage.context, details.period),
    },
    canChooseRole(approval.approver) &&
      role && {
        text: text(`${textPrefix}.as`, text(role)),
        autoId: `${testIdPrefix}.role`,
        onClick: () =>
          chooseRole(
            approval.approver,
            { account: stage.context.account, access },
            details.reloadAfterChange,
          ),
      },
    canUnapprove && {
      text: `${textPrefix}.takeBackAll`,
      autoId: `${testIdPrefix}.takeback`,
      onClick: unapprove,
    },
  ].filter((option) => typeof option === 'object');
  return (
    <div className="card-tools">
      <ApprovePeriod stage={stage} />
      {options.length > 0 && (
        <QelRowMenu label={text(`${textPrefix}.more`)} options={() => options} />
      )}
    </div>
  );
});
