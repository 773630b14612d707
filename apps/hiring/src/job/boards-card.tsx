import { useMedia } from '@vandrel/framework/device';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { codeText, useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSwitch } from '@vandrel/zarnet/react/switch';
import { observer } from 'mobx-react-lite';
import { jobBoards, jobPhases } from '../codes';
import { ExplanationTooltip } from '../posting/explanation-tooltip';
import { isClosed } from '../posting/job-record';
import { applicantsText } from '../posting/status';
import type { Key } from '../texts/en';
import { useJob } from './job-controller';
import { jobViewAnalytics } from './job-view-analytics';

const looks = { PUBLISHED: 'SUCCESS', PUBLISHING: 'INFORMATION', REFUSED: 'WARNING' } as const;

const autoId = 'vandrel.app.candidatemanagement.views.cmJobView.promoteViewTab.jobBoardsCard';
const columns = ['channel', 'status', 'candidates'] as const;

/**
 * Shows for each board whether the job is published there, and how many applicants came from it.
 */
export const BoardsCard = observer(function BoardsCard() {
  const text = useText<Key>();
  const { boards, row } = useJob();
  // The same width as in job.css, where the columns of the rows change.
  const isNarrow = useMedia('max-width: 1002px');
  if (!row) return null;
  const isDraft = row.phase === jobPhases.draft;
  const isJobClosed = isClosed(row);
  const statusExplanations = Object.keys(looks).map((status) => {
    const label = codeText('hiring.board.', status);
    const explanation = codeText('hiring.board.', `${status}.text`);
    return `${label}: ${explanation}`;
  });
  return (
    <QelCard
      header={<span data-vndlautoid={`${autoId}.header.title`}>{text('hiring.boards')}</span>}
      description={isDraft ? 'hiring.boards.draft' : isJobClosed && 'hiring.boards.closed'}
      headerActions={
        <ExplanationTooltip
          lines={statusExplanations}
          onOpen={(shownText) => jobViewAnalytics.explainStatus(shownText, boards.selectedCount)}
        />
      }
      className="hiring-boards"
      autoId={autoId}
    >
      {!isNarrow && (
        <div className="hiring-board hiring-board-labels">
          {columns.map((column) => (
            <span key={column} data-vndlautoid={`${autoId}.table.header.${column}.label`}>
              {text(`hiring.boards.${column}`)}
            </span>
          ))}
        </div>
      )}
      <QelCardList autoId={`${autoId}.content`}>
        {Object.entries(jobBoards).map(([id, { label }]) => (
          <Board key={id} id={id} label={label} isFixed={isDraft || isJobClosed} />
        ))}
      </QelCardList>
    </QelCard>
  );
});

interface BoardProps {
  id: string;
  label: string;
  /** True if the user can't change the board. */
  isFixed: boolean;
}

const Board = observer(function Board({ id, label, isFixed }: BoardProps) {
  const text = useText<Key>();
  const { boards, boardCounts, actions, stage, steps, row } = useJob();
  const { selected = false } = row!.boards[id] ?? {};
  const status = boards.statusOf(id);
  const count = boardCounts.value?.[id] ?? 0;
  const countText = applicantsText(text, count);
  const showApplicants = () => {
    jobViewAnalytics.openApplicants(count, boards.selectedCount, countText);
    return steps.show('candidates');
  };
  return (
    <QelRow className="hiring-board" autoId={`${autoId}.jobBoardRow`}>
      <ZrtSwitch
        checked={selected}
        disabled={isFixed || !stage.rights.canManage}
        aria-disabled={actions.isRunning || undefined}
        onZrtEventSwitchChange={(event) => {
          // The switch changes only after the service has accepted it.
          event.preventDefault();
          void boards.change(id, label, event.detail);
        }}
      >
        {label}
      </ZrtSwitch>
      <span>
        {status && (
          <QelStatusIndicator statusType={looks[status]} text={codeText('hiring.board.', status)} />
        )}
      </span>
      <span>
        {count > 0 && (
          <ZrtButton role="link" data-variant="inline" onClick={() => void showApplicants()}>
            {countText}
          </ZrtButton>
        )}
      </span>
    </QelRow>
  );
});
