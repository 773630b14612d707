import './activity.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { useEffect } from 'react';
import { editingAnalytics } from '../analytics';
import { actionOf } from '../data/asked-action';
import type { DocumentRecord } from '../data/records';
import type { Key } from '../texts/en';
import { type ProgressCounts, progressOf } from './progress';

const autoId = 'docmanagement.documentDetails.actionsCard';

interface ProgressCardProps {
  document: DocumentRecord;
  counts: ProgressCounts;
  /**
   * Called with the number of people who still have to act. If missing, the card has no button to
   * open the list of people.
   */
  onOpen?(waitingCount: number): void;
}

/** Shows how many people have done what a document asks for, with a button to see who they are. */
export function ProgressCard({ document, counts, onOpen }: ProgressCardProps) {
  const text = useText<Key>();
  const { shareCount = 0, actionCount = 0 } = counts;
  const action = actionOf(document);
  const progress = progressOf(action, counts);
  const { percent } = progress;
  const header = text(...progress.header);
  const subheader = text(...progress.text);
  // `actionCount` may be larger than `shareCount`: some people acted before the document was
  // unshared with them.
  const waitingCount = Math.max(0, shareCount - actionCount);
  useEffect(
    () => editingAnalytics.progress(document, header, subheader, waitingCount),
    [document, header, subheader, waitingCount],
  );
  return (
    <section className="documents-progress">
      {percent === undefined ? (
        <QelIcon name="ico_document_list" autoId={`${autoId}.icon`} />
      ) : (
        <figure>
          <div
            className="documents-ring"
            style={{ '--part': `${percent}%` } as object}
            data-vndlautoid={`${autoId}.donut.chart`}
          >
            <strong data-vndlautoid={`${autoId}.donut.percent`}>{percent}%</strong>
          </div>
          <figcaption>{text('documents.activity.completed')}</figcaption>
        </figure>
      )}
      <div>
        <strong data-vndlautoid={`${autoId}.header`}>{header}</strong>
        {action !== 'FILLABLE_FORM' && <p data-vndlautoid={`${autoId}.subHeader`}>{subheader}</p>}
      </div>
      {shareCount > 0 && onOpen && (
        <QelButton
          size="small"
          // For an upload request, the list only contains people who have sent a file.
          text={action === 'UPLOAD_REQUEST' ? 'documents.request.who' : 'documents.activity.open'}
          autoId={`${autoId}.activityButton`}
          onClick={() => onOpen(waitingCount)}
        />
      )}
    </section>
  );
}
