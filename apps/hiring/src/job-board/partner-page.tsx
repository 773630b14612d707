import './jobs.css';
import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { boardPage } from './board';

/** The page for companies that post their jobs with the hiring partner. */
export function HiringPartnerPage() {
  useSubappRegistration();
  const address = boardPage('recent');
  return (
    <div className="jobs-page">
      <QelUnifiedHeader titleKey="jobs.partner" breadcrumb={<QelBackLink />} />
      <QelEmptyStateMessage title="jobs.partner.posted">
        {address && (
          <QelButton
            kind="primary"
            icon="link-out"
            text="jobs.manage"
            onClick={() => followLink(address)}
          />
        )}
      </QelEmptyStateMessage>
    </div>
  );
}
