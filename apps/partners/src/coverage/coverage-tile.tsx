import '../banner.css';
import { useController } from '@vandrel/framework/controller';
import { UserCancellationError } from '@vandrel/framework/errors';
import {
  type GlobalState,
  type StateChange,
  workingCompany,
} from '@vandrel/framework/global-state';
import { type Load, loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { QuonHeader } from '@vandrel/quon/react/header';
import { QuonListItem } from '@vandrel/quon/react/list-item';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { testId } from '@vandrel/quon/test-ids';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDialog } from '@vandrel/zarnet/react/dialog';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { embeddedBoundaryOptions } from '../embedded-boundary-options';
import { addressOf, openSite } from '../outside-button';
import { partnerSiteIds } from '../records/codes';
import type { Key } from '../texts/en';
import { statesNotCovered } from './states';

/** The test ids of the tile. Those of a state end with its name. */
const ids = {
  TAKE_ACTION_BANNER: {
    SECTION: 'takeActionBanner.section',
    DIALOG: 'takeActionBanner.dialog',
    DIALOG_HEADER: 'takeActionBanner.dialog.header',
    DIALOG_TITLE: 'takeActionBanner.dialog.title',
    DIALOG_CONTENT: 'takeActionBanner.dialog.content',
    MISSING_STATES_HEADER: 'takeActionBanner.missingStates.header',
    STATES_LIST: 'takeActionBanner.states',
    STATE_LIST_ITEM: 'takeActionBanner.state',
    VIEW_OPTIONS_BUTTON: 'takeActionBanner.viewOptions',
    DIALOG_FOOTER: 'takeActionBanner.dialog.footer',
    GO_BACK_BUTTON: 'takeActionBanner.goBack',
  },
  NOTIFICATION_BANNER_WITH_ICON: {
    WARNING_ICON: 'notificationBannerWithIcon.warningIcon',
    CAPTION: 'notificationBannerWithIcon.caption',
    DESCRIPTION: 'notificationBannerWithIcon.description',
    ACTION_BUTTON: 'notificationBannerWithIcon.action',
  },
} as const;
const { TAKE_ACTION_BANNER: id, NOTIFICATION_BANNER_WITH_ICON: bannerId } = ids;

interface BannerProps {
  /** The company whose states are loaded. Without it, there are none. */
  clientId?: string;
  /** The states, if the caller has already loaded them. */
  states?: readonly string[];
  onStateSelected?(state: string): void;
}

/**
 * Returns an empty list if the states can't be loaded. The text of the banner is enough without
 * them.
 */
async function statesOf({ clientId, states }: BannerProps): Promise<readonly string[]> {
  if (states || !clientId) return states ?? [];
  try {
    return await statesNotCovered(clientId);
  } catch (error) {
    Tracker.errors.log(error);
    return [];
  }
}

function TakeActionBanner(props: BannerProps) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => statesOf(props)));
  const [isOpen, setIsOpen] = useState(false);
  return (
    <section data-testid={id.SECTION}>
      <QuonNotificationBanner data-variant="new">
        <svg
          zrt-glyph=""
          aria-hidden="true"
          focusable="false"
          slot="top-start"
          data-testid={bannerId.WARNING_ICON}
        >
          <use href="#zarnet-g-glyph-notification-exclamation-triangle" />
        </svg>
        <h2 slot="caption" className="quon-heading-04" data-testid={bannerId.CAPTION}>
          {text('coverage.caption')}
        </h2>
        <span slot="description" data-testid={bannerId.DESCRIPTION}>
          {text('coverage.description')}
        </span>
        <ZrtButton
          slot="top-end"
          className="partner-banner-action"
          data-variant="primary"
          data-testid={bannerId.ACTION_BUTTON}
          onClick={() => setIsOpen(true)}
        >
          {text('coverage.buttonLabel')}
        </ZrtButton>
      </QuonNotificationBanner>
      {isOpen && (
        <CoverageDialog
          load={load}
          onStateSelected={props.onStateSelected}
          onClose={() => setIsOpen(false)}
        />
      )}
    </section>
  );
}

interface CoverageDialogProps extends Pick<BannerProps, 'onStateSelected'> {
  load: Load<readonly string[], any>;
  onClose(): void;
}

const CoverageDialog = observer(function CoverageDialog({
  load,
  onStateSelected,
  onClose,
}: CoverageDialogProps) {
  const text = useText<Key>();
  const choose = (state: string) => {
    onStateSelected?.(state);
    onClose();
  };
  return (
    <ZrtDialog
      open
      modal
      data-testid={id.DIALOG}
      onZrtEventDialogClose={({ target, currentTarget }) => {
        if (target === currentTarget) onClose();
      }}
    >
      <QuonHeader data-testid={id.DIALOG_HEADER}>
        <h2 slot="caption" data-testid={id.DIALOG_TITLE}>
          {text('coverage.addCoverageTitle')}
        </h2>
      </QuonHeader>
      <section data-testid={id.DIALOG_CONTENT}>
        <QuonHeader data-testid={id.MISSING_STATES_HEADER}>
          <h3 slot="caption">{text('coverage.missingStates')}</h3>
        </QuonHeader>
        {load.state === 'loading' ? (
          <ZrtSkeletalLoader />
        ) : (
          <div role={load.value?.length ? 'list' : undefined} data-testid={id.STATES_LIST}>
            {load.value?.map((state) => (
              <QuonListItem
                key={state}
                role="listitem"
                className="zrt-container-content"
                data-testid={testId(id.STATE_LIST_ITEM, state)}
              >
                <span slot="caption">{state}</span>
                <ZrtButton
                  slot="end"
                  data-variant="tertiary"
                  aria-label={`${text('coverage.viewOptions')}: ${state}`}
                  data-testid={testId(id.VIEW_OPTIONS_BUTTON, state)}
                  onClick={() => choose(state)}
                >
                  {text('coverage.viewOptions')}
                </ZrtButton>
              </QuonListItem>
            ))}
          </div>
        )}
      </section>
      <footer className="zrt-container-footer" data-testid={id.DIALOG_FOOTER}>
        <ZrtButton data-variant="secondary" data-testid={id.GO_BACK_BUTTON} onClick={onClose}>
          {text('coverage.goBack')}
        </ZrtButton>
      </footer>
    </ZrtDialog>
  );
});

/**
 * Returns the properties for the dashboard. Rejects if there is nothing to warn about, which hides
 * the tile.
 */
async function dashboardProps(state: GlobalState): Promise<BannerProps> {
  const clientId = workingCompany(state)?.getQELSSOClientPlatform()?.clientId;
  const states =
    clientId && addressOf(partnerSiteIds.marketplace) ? await statesOf({ clientId }) : [];
  if (states.length === 0) throw new UserCancellationError('Everybody is covered.');
  return { states, onStateSelected: () => openSite(partnerSiteIds.marketplace) };
}

/**
 * A banner that asks a company to insure its employees in states without coverage. Other pages
 * embed it with their own properties.
 */
export const TakeActionBannerStandalone = withLazyloadBoundary(TakeActionBanner, {
  mapLoadToProps: ({ proposed }: StateChange, context?: BannerProps) =>
    context ?? dashboardProps(proposed),
  ...embeddedBoundaryOptions,
});
