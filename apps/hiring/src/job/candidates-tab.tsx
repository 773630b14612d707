import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent } from 'react';
import { openingMessageArea } from '../candidates/open-candidate';
import { jobPhases } from '../codes';
import type { Key } from '../texts/en';
import { candidateListAnalytics } from './candidate-list-analytics';
import { ApplicationCard, ResumeContext } from './cells';
import { useJob } from './job-controller';

/** Lists the applicants for a job, which can be filtered by stage. */
export const CandidatesTab = observer(function CandidatesTab() {
  const { candidates, row, isPublished, openCandidate, openResume } = useJob();
  const isDraft = row?.phase === jobPhases.draft;
  const noCandidatesText = isPublished ? 'hiring.candidates.noneText' : undefined;
  return (
    <ResumeContext value={openResume}>
      <QelMessages id={openingMessageArea} />
      <Stages />
      <QelList
        list={candidates}
        label="hiring.candidates"
        autoId="hiring.job.candidates.list"
        narrowRow={(row) => <ApplicationCard row={row} />}
        onOpen={openCandidate}
        // Hides the list's own filter, because the stages above replace it.
        tools={<span hidden />}
        empty={
          <QelEmptyStateMessage
            title={isDraft ? 'hiring.candidates.draft' : 'hiring.candidates.none'}
            description={isDraft ? 'hiring.candidates.draftText' : noCandidatesText}
          />
        }
      />
    </ResumeContext>
  );
});

/** Shows the number of applicants in each stage. A click on a stage filters the list. */
const Stages = observer(function Stages() {
  const text = useText<Key>();
  const job = useJob();
  const { row, stages, applications, candidates } = job;
  const [chosen] = candidates.filters.applied.stage;
  const isShown = row !== undefined && applications.length > 0 && stages.length > 0;
  const reportShown = useEffectEvent(() =>
    candidateListAnalytics.showSummary(row!, applications.length, stages),
  );
  useEffect(() => {
    if (isShown) reportShown();
  }, [isShown]);
  if (!isShown) return null;
  const choose = (stage: (typeof stages)[number]) => {
    if (stage.name === chosen?.id) {
      job.showAllStages();
      return;
    }
    candidateListAnalytics.chooseStage(row, applications.length, stage, chosen?.name);
    job.showStage(stage.name);
  };
  return (
    <fieldset className="hiring-stages">
      <legend className="sr-only">{text('hiring.stage')}</legend>
      {stages.map((stage) => (
        <button
          key={stage.name}
          type="button"
          className="zrt-container"
          aria-pressed={chosen?.id === stage.name}
          onClick={() => choose(stage)}
        >
          <strong>{stage.count}</strong>
          <span>{stage.name}</span>
        </button>
      ))}
    </fieldset>
  );
});
