import { useText } from '@vandrel/framework/locale';
import type { ComponentProps, ReactNode } from 'react';
import { QuonHeroBanner } from '../react/hero-banner';

interface PictureBannerProps extends Omit<ComponentProps<typeof QuonHeroBanner>, 'title'> {
  /** "quon-i-time-calendar-01" */
  icon: string;
  /** Keys or ready texts. */
  title: string;
  text?: string | undefined;
  /** For tests and automation. */
  partIds?: { picture?: string; title?: string; text?: string };
  /** What to do, or what counts. */
  children?: ReactNode;
}

/** What a page is about, or how far something is, with a picture. */
export function PictureBanner({ icon, title, text, partIds = {}, children, ...outer }: PictureBannerProps) {
  const translate = useText();
  return (
    <QuonHeroBanner {...outer}>
      <span slot="start" className="quon-illustration-circle" data-testid={partIds.picture}>
        <svg zrt-icon="" aria-hidden="true">
          <use href={`#${icon}`} />
        </svg>
      </span>
      <h2 slot="caption" data-testid={partIds.title}>
        {translate(title)}
      </h2>
      {text && (
        <span slot="description" data-testid={partIds.text}>
          {translate(text)}
        </span>
      )}
      {children}
    </QuonHeroBanner>
  );
}
