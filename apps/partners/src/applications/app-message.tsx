import type { ReactNode } from 'react';
import { IllustratedMessage } from '../illustrated-message';
import { testIdOf } from './test-ids';

/** The messages that replace the applications or a partner's page, by their test id. */
const messages = {
  noPermissions: {
    glyphId: 'noAccessIcon',
    glyph: 'zarnet-g-glyph-lock-locked',
    caption: 'connectedApps.noPermissions.message',
    description: 'connectedApps.noPermissions.description',
  },
  fullDrawerEmptyState: {
    glyphId: 'emptyStateIcon',
    glyph: 'quon-g-app-glyph-partners',
    caption: 'connectedApps.fullDrawerEmptyState.message',
    description: 'connectedApps.fullDrawerEmptyState.description',
  },
  fullDrawerAllDone: {
    glyphId: 'successIcon',
    glyph: 'zarnet-g-glyph-notification-checked',
    caption: 'connectedApps.fullDrawerAllDone.message',
  },
  smallDeviceWarning: {
    glyphId: 'desktopIcon',
    glyph: 'zarnet-g-glyph-screen-full',
    caption: 'connectedApps.smallDeviceWarning.message',
    description: 'connectedApps.smallDeviceWarning.description',
  },
  onlineSupport: {
    glyphId: 'onlineSupportIcon',
    glyph: 'quon-g-app-glyph-support',
    caption: 'connectedApps.onlineSupport.message',
    description: 'connectedApps.onlineSupport.description',
  },
  comingSoon: {
    glyphId: 'comingSoonIcon',
    glyph: 'quon-g-app-glyph-time',
    caption: 'connectedApps.comingSoon.message',
  },
  notConnected: {
    glyphId: 'notConnectedIcon',
    glyph: 'quon-g-app-glyph-partners',
    caption: 'connectedApps.notConnected.message',
  },
  urlError: {
    glyphId: 'urlErrorIcon',
    glyph: 'zarnet-g-glyph-notification-exclamation-triangle',
    caption: 'connectedApps.urlError.message',
  },
};

export function AppMessage({
  kind,
  children,
}: {
  kind: keyof typeof messages;
  children?: ReactNode;
}) {
  return (
    <IllustratedMessage testId={testIdOf(kind)} {...messages[kind]}>
      {children}
    </IllustratedMessage>
  );
}
