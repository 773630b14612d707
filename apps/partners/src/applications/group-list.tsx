import './applications.css';
import { useDrawer } from '@vandrel/framework/drawers';
import { useText } from '@vandrel/framework/locale';
import { QuonHeader } from '@vandrel/quon/react/header';
import { QuonStatus } from '@vandrel/quon/react/status';
import { withPrefix } from '@vandrel/quon/test-ids';
import { ZrtAvatar } from '@vandrel/zarnet/react/avatar';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtExpandCollapseBehavior } from '@vandrel/zarnet/react/expand-collapse-behavior';
import { ZrtItem } from '@vandrel/zarnet/react/item';
import { memo, useId, useState } from 'react';
import type { IntegratedApplication } from '../records/applications';
import type { Key } from '../texts/en';
import { useIntegratedApps } from './applications-context';
import { connectionStatusSettingsOf, createdByLabel, type GroupType } from './connections';
import { testIdOf } from './test-ids';

interface GroupListProps {
  groupId: GroupType | 'promotable';
  appList: readonly IntegratedApplication[];
  empty?: Key;
}

/** A collapsible group of applications. */
export function IntegratedApplicationsListV2({ groupId, appList, empty }: GroupListProps) {
  const text = useText<Key>();
  const { openPartner } = useIntegratedApps();
  const title = text(`connectedApps.group.${groupId}`);
  const testId = withPrefix(testIdOf('integratedApplicationsListV2', groupId));
  // The page and a drawer above it can show the same group, so a fixed id wouldn't be unique.
  const sectionId = useId();
  const [isExpanded, setIsExpanded] = useState(true);
  const isEmpty = appList.length === 0;
  const Heading = useDrawer() ? 'h3' : 'h2';
  return (
    <div className="zrt-container">
      <QuonHeader>
        <ZrtButton
          slot="start"
          data-variant="compact-nobg"
          aria-label={title}
          aria-controls={sectionId}
          data-testid={testId('collapseButton')}
        >
          <ZrtExpandCollapseBehavior
            open={isExpanded}
            onZrtEventExpandCollapseChange={({ detail }) => setIsExpanded(detail)}
          />
        </ZrtButton>
        <Heading
          slot="caption"
          className="quon-heading-04"
          data-testid={testId('quonHeader', 'h4')}
        >
          {title}
        </Heading>
      </QuonHeader>
      <div
        id={sectionId}
        className="partner-apps"
        {...(!isEmpty && { role: 'list', 'aria-label': title })}
        hidden={!isExpanded}
        data-testid={testId('collapseSection')}
      >
        {isEmpty && empty && <p className="partner-apps-none">{text(empty)}</p>}
        {appList.map((application) => (
          <ApplicationItem key={application.id} application={application} onOpen={openPartner} />
        ))}
      </div>
    </div>
  );
}

interface ItemProps {
  application: IntegratedApplication;
  onOpen(application: IntegratedApplication): void;
}

const ApplicationItem = memo(function ApplicationItem({ application, onOpen }: ItemProps) {
  const text = useText<Key>();
  const { id, name = '', photoId, description, createdByUser } = application;
  const testId = withPrefix(testIdOf('integratedApplicationsListItemV2', id));
  const createdBy = createdByLabel(application);
  const status = connectionStatusSettingsOf(application);
  const statusLabel = (part: string) =>
    status && (
      <QuonStatus data-variant={status.variant} data-testid={testId(part)}>
        {text(status.text)}
      </QuonStatus>
    );
  return (
    <ZrtItem
      role="listitem"
      className="partner-app"
      data-testid={testId('zrtItem')}
      onClick={() => onOpen(application)}
    >
      <ZrtAvatar
        slot="start"
        className="square"
        data-size="small"
        aria-hidden
        src={photoId ?? ''}
        data-testid={testId('nameAvatar')}
      >
        <span className="fallback color-1" title={name}>
          {name.charAt(0).toUpperCase()}
        </span>
      </ZrtAvatar>
      <span slot="caption" data-testid={testId('caption')}>
        {name}
      </span>
      {createdBy && (
        <small>
          {text(createdBy)} {createdByUser}
        </small>
      )}
      {description && (
        <span slot="description" data-testid={testId('description')}>
          {description}
        </span>
      )}
      {/* For narrow screens, where the end of the row has no room for the status. */}
      <div className="partner-app-state">{statusLabel('statusDefault')}</div>
      <ZrtButton
        slot="end"
        data-variant="compact-nobg"
        aria-label={
          status && name ? `${name}: ${text(status.text)}` : text('connectedApps.open', name)
        }
      >
        <span className="partner-app-state-end">{statusLabel('statusEnd')}</span>
        <svg zrt-glyph="" aria-hidden="true">
          <use href="#zarnet-g-glyph-arrow-line-right" />
        </svg>
      </ZrtButton>
    </ZrtItem>
  );
});
