import { useController } from '@vandrel/framework/controller';
import { isMissing } from '@vandrel/framework/errors';
import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { FindemConnection } from '../records';
import type { Key } from '../texts/en';
import { BoardsCard } from './boards-card';
import { type JobController, useJob } from './job-controller';
import { Promotion } from './promotion';

/** Shows where the job is published, and how to reach more people. */
export const PromoteTab = observer(function PromoteTab() {
  const job = useJob();
  const promotion = useController(() => new Promotion(job));
  return (
    <div
      className="hiring-promote"
      data-vndlautoid="vandrel.app.candidatemanagement.views.cmJobView.promoteViewTab.jobDetailsCard"
    >
      <BoardsCard />
      {!isMissing(promotion.findem.error) && (
        <QelLoad load={promotion.findem}>
          {(connection) =>
            (connection.isEligible || job.row?.findem?.url) && (
              <FindemCard connection={connection} promotion={promotion} />
            )
          }
        </QelLoad>
      )}
      {!isMissing(promotion.jobTarget.error) && (
        <QelLoad load={promotion.jobTarget}>
          {({ url }) => <JobTargetCard url={url} promotion={promotion} />}
        </QelLoad>
      )}
    </div>
  );
});

/** Returns why the user can't promote the job, or undefined if they can. */
function hindranceOf({ isOpen, isPublished, stage }: JobController): Key | undefined {
  if (!isOpen) return isPublished ? 'hiring.promote.soon' : 'hiring.promote.notYet';
  return stage.rights.canManage ? undefined : 'hiring.promote.full';
}

const JobTargetCard = observer(function JobTargetCard({
  url,
  promotion,
}: {
  /** The job at JobTarget. Undefined if it isn't advertised there. */
  url: string | undefined;
  promotion: Promotion;
}) {
  const text = useText<Key>();
  const job = useJob();
  const hindrance = hindranceOf(job);
  const [isEasyApply, setIsEasyApply] = useState(true);
  const advertise = () => void promotion.advertise(isEasyApply);
  const canAdvertise = !url && !hindrance;
  return (
    <QelCard
      header="hiring.jobTarget"
      description="hiring.jobTarget.text"
      actions={
        (url || canAdvertise) && (
          <>
            {url && (
              <QelButton
                text="hiring.promote.open"
                icon="link-out"
                onClick={() => followLink(url)}
              />
            )}
            {canAdvertise && (
              <QelButton
                text="hiring.jobTarget.send"
                loading={job.actions.isRunning}
                onClick={advertise}
              />
            )}
          </>
        )
      }
      autoId="vandrel.app.candidatemanagement.views.cmJobView.promoteViewTab.jobTargetCard"
    >
      {url && <p>{text('hiring.jobTarget.isThere')}</p>}
      {!url && hindrance && <p>{text(hindrance)}</p>}
      {canAdvertise && (
        <QelCheck
          name="isEasyApply"
          label="hiring.jobTarget.easy"
          value={isEasyApply}
          onChange={setIsEasyApply}
        />
      )}
    </QelCard>
  );
});

const FindemCard = observer(function FindemCard({
  connection,
  promotion,
}: {
  connection: FindemConnection;
  promotion: Promotion;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const job = useJob();
  const { stage, actions, row } = job;
  const { url, pushedOn } = row?.findem ?? {};
  const hindrance = hindranceOf(job);
  const canSend = connection.isEligible && !hindrance;
  const canDisconnect = connection.isConnected && stage.rights.canManage;
  return (
    <QelCard
      header="hiring.findem"
      description="hiring.findem.text"
      autoId="vandrel.app.candidatemanagement.views.cmJobView.promoteViewTab.findemCard"
      actions={
        (canSend || canDisconnect || url) && (
          <>
            {canDisconnect && (
              <QelButton
                kind="tertiary"
                text="hiring.findem.disconnect"
                waiting={actions.isRunning}
                onClick={() => void promotion.disconnect()}
              />
            )}
            {canSend && (
              <QelButton
                text={url ? 'hiring.findem.sendAgain' : 'hiring.findem.send'}
                loading={actions.isRunning}
                onClick={() => void promotion.lookForPeople()}
              />
            )}
            {url && (
              <QelButton
                text="hiring.promote.open"
                icon="link-out"
                onClick={() => followLink(url)}
              />
            )}
          </>
        )
      }
    >
      {pushedOn && <p>{text('hiring.findem.isThere', dates.moment(pushedOn))}</p>}
      {!url && hindrance && <p>{text(hindrance)}</p>}
    </QelCard>
  );
});
