import './stage.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { observer } from 'mobx-react-lite';
import { PunchClock } from '../punch-clock/punch-clock';
import { StatusBoard } from '../status-board/status-board';
import { StatusBoardSummary } from '../status-board/status-board-summary';
import { TimeCard } from '../time-card/time-card';
import { StageController } from './stage-controller';
import type { Key } from './texts/en';

interface StageProps {
  account: TimeAccount;
  /** These screens open whenever the person asks for their time. */
  isDefault: boolean;
}

/** Another company, or another person, begins with nothing of the last one. */
export const Stage = (props: StageProps) => <Tabs key={`${props.account.caid} ${props.account.userGuid}`} {...props} />;

const Tabs = observer(function Tabs({ account, isDefault }: StageProps) {
  const text = useText<Key>();
  const stage = useController(() => new StageController(account, isDefault));
  const { tab, tabs, turnTo, whoIsIn } = stage;
  return (
    <QelTabs label={text('app.time.tabs')} tabs={tabs} value={tab} onChange={turnTo} autoId="app.time.employee.tabs">
      {/* It stays while another tab is open, with the note that somebody has begun for their next punch. */}
      <div className="time-overview" hidden={tab !== 'overview'}>
        <PunchClock />
        <TimeCard account={account} />
        {/* The agenda and days off come here; `stage.model` says whom they concern. */}
        <QelCard
          header={text('app.time.board.title')}
          headerActions={<QelButton kind="tertiary" text="app.time.board.all" onClick={() => turnTo('board')} />}
        >
          {tab === 'overview' && <StatusBoardSummary whoIsIn={whoIsIn} />}
        </QelCard>
      </div>
      {tab === 'board' && <StatusBoard whoIsIn={whoIsIn} />}
    </QelTabs>
  );
});
