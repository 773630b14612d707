import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { canChooseRole, chooseRole } from '../summary/approval-role';
import type { Key as SummaryKey } from '../summary/texts/en';
import type { CardStage } from './stage-controller';
import type { Key } from './texts/en';

/** In some companies, managers choose the role in which they approve time. */
export const CardSettings = observer(function CardSettings({ stage }: { stage: CardStage }) {
  const text = useText<Key | SummaryKey>();
  const { approval, access, context, details } = stage;
  if (!canChooseRole(approval.approver)) return null;
  const choose = () =>
    chooseRole(approval.approver, { account: context.account, access }, details.reloadAfterChange);
  return (
    <QelRowMenu
      label={text('vandrel.app.time.card.settings')}
      options={() => [
        {
          text: 'vandrel.app.time.cards.role',
          autoId: 'vandrel.app.time.timecarddetails.stage.settings.role',
          onClick: choose,
        },
      ]}
    />
  );
});
