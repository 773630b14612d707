import './requests.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { loadOnce } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { QuonStatus } from '@vandrel/quon/react/status';
import { HasPaidPeopleWizard } from './has-paid-people-wizard';
import { type DocumentRequest, REQUESTS, requestsService } from './requests-service';
import type { Key } from './texts/en';

const requestsLoad = () =>
  loadOnce((company) => requestsService.requests({ caid: company?.caid ?? '' }), {
    follows: REQUESTS,
  });

/** An experimental page that lists the documents that the firm has requested from a new client. */
export function PcdcTestApp() {
  useSubappRegistration();
  const { load } = useController(requestsLoad);
  return (
    <div className="setup-requests">
      <QelUnifiedHeader titleKey="setup.requests" />
      <QelCard header="setup.requests.list">
        <QelLoad load={load} skeleton={<QelSkeleton rows={3} />}>
          {(documentRequests) =>
            documentRequests.length === 0 ? (
              <QelEmptyStateMessage title="setup.requests.none" />
            ) : (
              <QelCardList>
                {documentRequests.map((request) => (
                  <Request key={request.bucketId} request={request} />
                ))}
              </QelCardList>
            )
          }
        </QelLoad>
      </QelCard>
      <HasPaidPeopleWizard />
    </div>
  );
}

function Request({ request }: { request: DocumentRequest }) {
  const text = useText<Key>();
  const { bucketId, taskName, reviewStatus = 'none', isComplete, fileNames = [] } = request;
  const isUnderReview = reviewStatus === 'review';
  return (
    <li>
      <span className="setup-request">
        <h4 aria-level={3}>{codeText('setup.requests.', `${taskName}.taskTitle`)}</h4>
        <small>{codeText('setup.requests.', `${taskName}.taskSubtitle`)}</small>
        {fileNames.length > 0 && (
          <small>{text('setup.requests.files', fileNames.join(', '))}</small>
        )}
      </span>
      <span className="setup-request-state">
        {reviewStatus !== 'none' && (
          <QuonStatus data-variant={isUnderReview ? 'informational' : 'danger'} dir="ltr" lang="en">
            {isUnderReview ? 'Under Vandrel review' : 'Error loading status'}
          </QuonStatus>
        )}
        <QelButton
          kind={isComplete ? 'tertiary' : 'secondary'}
          text={isComplete ? 'Revisit' : 'Start'}
          onClick={() => openDrawer('PcdcExampleDrawer', { bucketId, taskName })}
        />
      </span>
    </li>
  );
}
