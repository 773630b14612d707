import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { canOpenPerson, openPerson } from '@vandrel/people/drawers';
import { observer } from 'mobx-react-lite';
import { Status } from '../application-cells';
import { candidateAnalytics } from '../opened/candidate-analytics';
import { messageActionOf } from '../opened/message-action';
import {
  type OpenedCandidate,
  statusMessageArea,
  useOpenedCandidate,
} from '../opened/opened-candidate';
import type { Key } from '../texts/en';

const hireAction = (opened: OpenedCandidate) =>
  new Action(async () => {
    const { openHire } = await import('../hire/open-hire');
    await openHire(opened);
  }, statusMessageArea);

export const CandidateProgress = observer(function CandidateProgress() {
  const openedCandidate = useOpenedCandidate();
  const { hired } = openedCandidate.candidate;
  const hire = useController(() => hireAction(openedCandidate));
  return (
    <>
      <div className="candidate-progress">
        <StageSelector />
        {openedCandidate.rights.hire && !hired && (
          <QelButton
            kind="primary"
            text="candidate.hire"
            loading={hire.isRunning}
            waiting={openedCandidate.moving.isRunning}
            onClick={() => void hire.run()}
          />
        )}
      </div>
      <QelMessages id={statusMessageArea} />
      {hired && !hired.weid && (
        <QelAlert
          status="WARNING"
          header="candidate.hired.notYet"
          text="candidate.hired.notYetText"
        >
          {openedCandidate.rights.hire && (
            <QelButton
              size="small"
              text="candidate.hired.add"
              loading={hire.isRunning}
              onClick={() => void hire.run()}
            />
          )}
        </QelAlert>
      )}
      {hired?.weid && <Hired caid={hired.caid} weid={hired.weid} />}
    </>
  );
});

/** Lets the user move the candidate to another stage, if they may. */
const StageSelector = observer(function StageSelector() {
  const text = useText<Key>();
  const { candidate, rights, statuses, moving, subject, posting } = useOpenedCandidate();
  const { status, hired } = candidate;
  if (!rights.change || !posting.value || hired?.weid) return <Status row={candidate} />;
  const stagesWithMessage = (posting.value.stages ?? []).filter(messageActionOf);
  const options = statuses.map((name) => ({
    id: name,
    displayName: name,
    ...(stagesWithMessage.some((stage) => stage.name === name) && {
      secondaryText: text('candidate.status.writes'),
    }),
  }));
  const moveTo = (stage: string) => {
    if (stage !== status) void moving.run(stage);
  };
  return (
    <div className="candidate-status">
      <span aria-hidden>{text('candidate.status')}</span>
      <QelOptionSelector
        header="candidate.status"
        options={options}
        value={options.filter(({ id }) => id === status)}
        waiting={moving.isRunning}
        onOpen={() => candidateAnalytics.openStatuses(subject)}
        onCancel={() => candidateAnalytics.cancelStatus(subject)}
        onApply={([chosen]) => chosen && moveTo(`${chosen.id}`)}
      />
    </div>
  );
});

const Hired = ({ caid, weid }: { caid: string; weid: string }) => (
  <QelAlert status="SUCCESS" text="candidate.hired">
    {canOpenPerson() && (
      <QelButton
        size="small"
        text="candidate.hired.open"
        onClick={() => void openPerson({ ssoCaid: caid, weid })}
      />
    )}
  </QelAlert>
);
