import './amendment.css';
import { useController } from '@vandrel/framework/controller';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { observer } from 'mobx-react-lite';
import { rels, retirementApps } from '../../shared/codes';
import type { CurrentSelection } from '../../shared/current-selection';
import { RetirementPageFrame } from '../../shared/page-frame';
import { Amendment } from './amendment';
import { ApprovalCard } from './approval-card';
import { ConfirmationStep } from './confirmation-step';
import { DraftTile } from './draft-tile';

/** The page on which the employer approves an amendment of the plan. */
export function AmendmentApprovalApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.elections}>
      {(current) => <Approval current={current} />}
    </RetirementPageFrame>
  );
}

const Approval = observer(function Approval({ current }: { current: CurrentSelection }) {
  const amendment = useController(() => new Amendment(current.company));
  const { approval, planType } = amendment;
  if (approval)
    return <ConfirmationStep current={current} approval={approval} planType={planType} />;
  return (
    <QelLoad
      className="quon-layout-macro-col-one"
      load={amendment.load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {(elections) =>
        elections.doesPlanHaveAmendment ? (
          <>
            <DraftTile elections={elections} />
            <ApprovalCard amendment={amendment} company={current.company} />
          </>
        ) : (
          <NothingToApprove />
        )
      }
    </QelLoad>
  );
});

/** Also shown if the amendment was already approved. */
const NothingToApprove = () => (
  <QelEmptyStateMessage
    className="zrt-container"
    icon="notification-checked"
    title="retirement.amendment.none"
    description="retirement.amendment.noneText"
  >
    {isAppAvailable(retirementApps.planSummary) && (
      <QelButton
        text="retirement.confirmationPage.button"
        onClick={() => openApp(retirementApps.planSummary, {})}
      />
    )}
  </QelEmptyStateMessage>
);
