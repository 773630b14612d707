import './applications.css';
import { mustHaveSucceeded } from '@vandrel/framework/frame-answer';
import { useText } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { debounce } from 'es-toolkit';
import { useEffect, useLayoutEffect, useState } from 'react';
import { OutsideButton } from '../outside-button';
import type { IntegratedApplication } from '../records/applications';
import { ConnectionStatus, partnerSiteIds } from '../records/codes';
import type { Key } from '../texts/en';
import { failureText, fireTrackerErrorEvent, TRACKING_EVENTS } from './analytics';
import { AppMessage } from './app-message';
import { frameAddress } from './frame-address';
import { testIdOf } from './test-ids';
import { TitledDialog } from './titled-dialog';

interface DialogProps {
  /**
   * Called when the dialog closes. The argument is true if the partner's page was visible, because
   * the connection may have changed there.
   */
  onClose(shouldReloadOnClose: boolean): void;
  currentDisplayId: string;
  selectedApp: IntegratedApplication;
}

/** The messages that replace a partner's page, with the site that each one links to. */
const messageLinks = {
  onlineSupport: { site: partnerSiteIds.onlineSupport, text: 'connectedApps.onlineSupport.submit' },
  comingSoon: undefined,
  notConnected: { site: partnerSiteIds.marketplace, text: 'connectedApps.marketplace.linkButton' },
} as const;

function messageFor({
  connectionStatus,
}: IntegratedApplication): keyof typeof messageLinks | undefined {
  if (isStaff()) return 'onlineSupport';
  if (connectionStatus === ConnectionStatus.READY) return 'comingSoon';
  return connectionStatus === ConnectionStatus.NOT_CONNECTED ? 'notConnected' : undefined;
}

const largestSmallSide = 600;
const isSmall = () => Math.min(screen.width, screen.height) <= largestSmallSide;

function useSmallScreen(): boolean {
  const [isSmallScreen, setIsSmallScreen] = useState(isSmall);
  useEffect(() => {
    const update = debounce(() => setIsSmallScreen(isSmall()), 100);
    addEventListener('resize', update);
    return () => {
      removeEventListener('resize', update);
      update.cancel();
    };
  }, []);
  return isSmallScreen;
}

export function IntegratedApplicationsDialogV2({
  onClose,
  currentDisplayId,
  selectedApp,
}: DialogProps) {
  const text = useText<Key>();
  const [message] = useState(() => messageFor(selectedApp));
  const [{ address, failure }] = useState(() => frameAddress(selectedApp, currentDisplayId));
  const [hasFailed, setHasFailed] = useState(false);
  const [hasContinued, setHasContinued] = useState(false);
  const hasRoom = !useSmallScreen() || hasContinued;
  useEffect(() => {
    if (failure) fireTrackerErrorEvent(failure);
  }, [failure]);
  const fail = (error: unknown) => {
    fireTrackerErrorEvent(
      failureText(TRACKING_EVENTS.STATUS.ERROR_IFRAME_ON_ERROR, selectedApp, error),
    );
    setHasFailed(true);
  };

  const content = () => {
    if (message) {
      const link = messageLinks[message];
      // Closes the dialog when the user goes to the marketplace, because they may connect the
      // application there.
      const onLeft = message === 'notConnected' ? () => onClose(false) : undefined;
      return (
        <AppMessage kind={message}>
          {link && (
            <OutsideButton
              site={link.site}
              text={text(link.text)}
              testId={testIdOf(message, 'button')}
              onOpened={onLeft}
            />
          )}
        </AppMessage>
      );
    }
    if (!address || hasFailed) return <AppMessage kind="urlError" />;
    if (!hasRoom) {
      return (
        <AppMessage kind="smallDeviceWarning">
          <ZrtButton
            data-variant="primary"
            data-testid={testIdOf('smallDeviceWarning', 'button')}
            onClick={() => setHasContinued(true)}
          >
            {text('connectedApps.smallDeviceWarning.continue')}
          </ZrtButton>
        </AppMessage>
      );
    }
    return (
      <div data-testid={testIdOf('smallDeviceWarning', 'childElement')}>
        <PartnerFrame address={address} title={selectedApp.name ?? ''} onFailure={fail} />
      </div>
    );
  };
  const wasPageVisible = !message && Boolean(address) && hasRoom;
  return (
    <TitledDialog
      title={text('connectedApps.dialogTitle', selectedApp.name)}
      testId={(part) => testIdOf('integratedApplicationsDialogV2', part)}
      className={message || !selectedApp.marketplaceUrl ? undefined : 'partner-dialog'}
      onClose={() => onClose(wasPageVisible)}
    >
      {content()}
    </TitledDialog>
  );
}

const originOf = (address: string) => (URL.canParse(address) ? new URL(address).origin : undefined);

interface PartnerFrameProps {
  address: string;
  title: string;
  onFailure(error: unknown): void;
}

function PartnerFrame({ address, title, onFailure }: PartnerFrameProps) {
  const [isLoading, setIsLoading] = useState(true);
  const testId = (part: string) => testIdOf('integratedApplicationsDialogContent', part);
  // The browser fires the load event even if the security policy blocks the page. Only this event
  // reports that.
  useLayoutEffect(() => {
    const onViolation = ({ effectiveDirective, blockedURI }: SecurityPolicyViolationEvent) => {
      const isThisPage = originOf(blockedURI) === originOf(address);
      if (effectiveDirective === 'frame-src' && isThisPage)
        onFailure('not among the allowed hosts');
    };
    document.addEventListener('securitypolicyviolation', onViolation);
    return () => document.removeEventListener('securitypolicyviolation', onViolation);
  });
  return (
    <div className="partner-frame">
      {isLoading && <ZrtSkeletalLoader data-testid={testId('loader')} />}
      <iframe
        src={address}
        title={title}
        data-testid={testId('mipIframe')}
        data-loading={isLoading || undefined}
        onLoad={({ currentTarget }) =>
          void mustHaveSucceeded(currentTarget).then(() => setIsLoading(false), onFailure)
        }
        onError={({ type }) => onFailure(type)}
      />
    </div>
  );
}
