import { useController } from '@vandrel/framework/controller';
import { UserCancellationError } from '@vandrel/framework/errors';
import { type GlobalState, openApp, type StateChange } from '@vandrel/framework/global-state';
import { loadOnce } from '@vandrel/framework/load';
import { joinNames, useText } from '@vandrel/framework/locale';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { fireHeapEvent, TRACKING_EVENTS } from '../applications/analytics';
import {
  linkedApplications,
  permissionsOf,
  promotableApplications,
} from '../applications/applications-service';
import { testIdOf } from '../applications/test-ids';
import { TitledDialog } from '../applications/titled-dialog';
import { getQelSSOCaid } from '../company';
import { embeddedBoundaryOptions } from '../embedded-boundary-options';
import { OutsideButton } from '../outside-button';
import type { IntegratedApplication } from '../records/applications';
import { ConnectionStatus, partnerSiteIds } from '../records/codes';
import type { Key } from '../texts/en';

const { LABEL, HEAP } = TRACKING_EVENTS;
const testId = (part: string) => testIdOf('ttJumpstartInsert', part);

function JumpstartInsert() {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(false);
  const report = (action: typeof HEAP.ACTION_OPEN | typeof HEAP.ACTION_CLOSE) =>
    fireHeapEvent(LABEL.TT_JUMPSTART_INSERT, { action, target: HEAP.TARGET_JUMPSTART_MODAL });
  const open = () => {
    report(HEAP.ACTION_OPEN);
    setIsOpen(true);
  };
  const close = () => {
    report(HEAP.ACTION_CLOSE);
    setIsOpen(false);
  };
  return (
    <>
      <ZrtButton
        data-variant="container"
        data-testid={testId('ttJumpstartInsertButton')}
        onClick={open}
      >
        <span
          className="zrt-flex zrt-layout-flexbox zrt-align-center"
          data-testid={testId('ttJumpstartInsertContent')}
        >
          <svg zrt-glyph="" aria-hidden="true" data-testid={testId('ttJumpstartInsertIcon')}>
            <use href="#quon-g-app-glyph-employee-resources" />
          </svg>
          <span data-testid={testId('ttJumpstartInsertContentText')}>
            {text('connectedApps.jumpstart.callToAction')}
          </span>
        </span>
        <svg zrt-glyph="" aria-hidden="true" data-testid={testId('ttJumpstartInsertCaretIcon')}>
          <use href="#zarnet-g-glyph-arrow-line-right" />
        </svg>
      </ZrtButton>
      {isOpen && (
        <TitledDialog
          title={text('connectedApps.jumpstart.title')}
          testId={(part) => testIdOf('tTJumpstartDialog', part)}
          onClose={close}
        >
          <JumpstartBody onLeft={() => setIsOpen(false)} />
        </TitledDialog>
      )}
    </>
  );
}

const isConnected = ({ connectionStatus }: IntegratedApplication) =>
  connectionStatus === ConnectionStatus.CONNECTED;

/**
 * Returns the names of the applications for time tracking. Some services don't say which ones those
 * are.
 */
async function timeApplicationNames(caid: string): Promise<string[]> {
  const [linked, promotable] = await Promise.all([
    linkedApplications(caid),
    promotableApplications(caid),
  ]);
  const forTime = [...linked, ...promotable].filter(({ isForTime }) => isForTime);
  return compact(forTime.map(({ name }) => name));
}

const JumpstartBody = observer(function JumpstartBody({ onLeft }: { onLeft(): void }) {
  const text = useText<Key>();
  const { load } = useController(() =>
    loadOnce(async (company) => (company ? timeApplicationNames(company.caid) : [])),
  );
  const showAll = () => {
    onLeft();
    void openApp('IntegratedApplicationsAppV2');
  };
  return (
    <>
      <p>{text('connectedApps.jumpstart.text')}</p>
      {load.value && load.value.length > 0 && (
        <p>
          {text('connectedApps.jumpstart.known')} {joinNames(load.value)}
        </p>
      )}
      <div className="zrt-button-group">
        <ZrtButton onClick={showAll}>{text('connectedApps.jumpstart.showAll')}</ZrtButton>
        <OutsideButton
          site={partnerSiteIds.marketplace}
          text={text('connectedApps.marketplace.linkButton')}
          testId={testId('marketplace')}
        />
      </div>
    </>
  );
});

/**
 * Rejects unless the user may connect applications and no application for time tracking is
 * connected. That hides the tile. Other pages that embed the tile show it to everybody.
 */
async function checkNeed(proposed: GlobalState): Promise<void> {
  const caid = getQelSSOCaid(proposed);
  const permissions = await permissionsOf(caid);
  if (!permissions.EDIT) throw new UserCancellationError('The user may not connect anything.');
  const applications = await linkedApplications(caid);
  if (applications.some((one) => one.isForTime && isConnected(one)))
    throw new UserCancellationError('There is nothing to connect.');
}

/** A tile that suggests to connect an application for time tracking. */
export const TTJumpstartInsertStandalone = withLazyloadBoundary(JumpstartInsert, {
  mapLoadToProps: async ({ proposed }: StateChange, context?: object) => {
    if (!context) await checkNeed(proposed);
    return {};
  },
  ...embeddedBoundaryOptions,
});
