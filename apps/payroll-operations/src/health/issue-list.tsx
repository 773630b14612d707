import './health.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';
import { observer } from 'mobx-react-lite';
import { EmptyState } from './empty-state';
import { HealthFlow } from './flow';
import { showNoAccess } from './health-dialog';
import type { HealthIssue } from './insight-groups';
import { IssueListController } from './issue-list-controller';
import type { Key } from './texts/en';

export const IssueList = observer(function IssueList() {
  const text = useText<Key>();
  const flow = useController(() => new HealthFlow());
  const list = useController(() => new IssueListController());
  const { company } = usePlace();
  const back = !flow.isFromEmail && (
    <BackLink text="health.backToDashboard" onClick={flow.openDashboard} />
  );
  return (
    <div className="health">
      <QelUnifiedHeader
        titleKey={flow.isFromEmail ? 'health.title.email' : 'health.title'}
        breadcrumb={back}
        // Staff don't see the company in the page's header here, and may have other companies open
        // in other tabs.
        information={[isStaff() && company?.displayName, text('health.header.caption')]
          .filter(Boolean)
          .join(' · ')}
      />
      {company ? (
        <QelLoad
          key={company.caid}
          load={list.issues}
          header="health.errorState.message"
          maxRetries={2}
          skeleton={<Skeleton />}
        >
          {(issues) => {
            if (!issues)
              return (
                <QelEmptyStateMessage icon="lock-locked" title="health.noAccessDialog.title" />
              );
            return issues.length === 0 ? (
              <EmptyState flow={flow} />
            ) : (
              <Issues issues={issues} flow={flow} />
            );
          }}
        </QelLoad>
      ) : (
        <p>{text('health.noCompany')}</p>
      )}
    </div>
  );
});

const Skeleton = () => (
  <div className="health-bones">
    <ZrtSkeletalBone data-size="l" />
    <ZrtSkeletalBone data-size="l" />
    <ZrtSkeletalBone data-size="l" />
  </div>
);

const Issues = observer(function Issues({
  issues,
  flow,
}: {
  issues: readonly HealthIssue[];
  flow: HealthFlow;
}) {
  const isInternal = isStaff();
  const open = ({ app }: HealthIssue) =>
    isInternal ? void showNoAccess() : flow.openRemediation(app);
  return (
    <>
      <ul className="health-issues">
        {issues.map((issue, index) => (
          <li key={index}>
            <IssueRow issue={issue} isInternal={isInternal} onClick={() => open(issue)} />
          </li>
        ))}
      </ul>
      {/* Users who wanted to start a payroll can go on to it without settling the issues. */}
      {flow.source.isFromPayrollTileView && (
        <div className="health-actions">
          <QelButton
            kind="tertiary"
            text={flow.isFromPayroll ? 'health.continuePayroll' : 'health.startAnyway'}
            onClick={flow.openPayroll}
          />
        </div>
      )}
    </>
  );
});

function IssueRow({
  issue,
  isInternal,
  onClick,
}: {
  issue: HealthIssue;
  isInternal: boolean;
  onClick(): void;
}) {
  const text = useText<Key>();
  // On narrow screens there is no room for a button beside the text.
  const isNarrow = useMedia('(max-width: 450px)');
  const { title, args, subDetail, variant } = issue;
  const isAlert = variant === 'alert';
  const description = (
    <>
      <PayrollHealthIcon variant={variant} />
      <span className="zrt-lines">
        <strong>{text(title, ...args)}</strong>
        <span>{text(isAlert ? 'health.willBlockPayroll' : issue.description)}</span>
        {subDetail && <small>{subDetail}</small>}
      </span>
    </>
  );
  if (isNarrow && !isInternal) {
    return (
      <button type="button" className="health-issue" onClick={onClick}>
        {description}
        <QelIcon name="arrow-line-right" />
      </button>
    );
  }
  return (
    <div className="health-issue">
      {description}
      {isInternal ? (
        <IconButton icon="lock-locked" label={text('health.noAccess')} onClick={onClick} />
      ) : (
        <QelButton kind={isAlert ? 'primary' : 'secondary'} onClick={onClick}>
          {text(isAlert ? 'health.viewDetails' : 'health.open')}
          <span className="sr-only">: {text(title, ...args)}</span>
        </QelButton>
      )}
    </div>
  );
}

const PayrollHealthIcon = ({ variant }: Pick<HealthIssue, 'variant'>) => (
  <span className="health-icon" data-variant={variant}>
    <QelIcon
      name={
        variant === 'alert'
          ? 'notification-exclamation-circle'
          : 'notification-exclamation-triangle'
      }
    />
  </span>
);
