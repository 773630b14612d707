import { useText } from '@vandrel/framework/locale';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';
import { testIdOf } from './test-ids';

interface AppBannerProps {
  /** The test id of the banner. */
  id: string;
  variant: 'new' | 'monetary';
  glyph: string;
  caption: Key;
  description: Key;
  children: ReactNode;
}

export function AppBanner({ id, variant, glyph, caption, description, children }: AppBannerProps) {
  const text = useText<Key>();
  return (
    <QuonNotificationBanner data-variant={variant} data-testid={testIdOf(id)}>
      <svg
        zrt-glyph=""
        aria-hidden="true"
        slot="top-start"
        data-testid={testIdOf(id, 'notificationIcon')}
      >
        <use href={`#${glyph}`} />
      </svg>
      <strong slot="caption" data-testid={testIdOf(id, 'caption')}>
        {text(caption)}
      </strong>
      <span slot="description" data-testid={testIdOf(id, 'description')}>
        {text(description)}
      </span>
      {children}
    </QuonNotificationBanner>
  );
}
