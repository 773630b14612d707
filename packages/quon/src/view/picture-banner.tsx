import type { ComponentProps, ReactNode } from 'react';
import { QuonHeroBanner } from '../react/hero-banner';

interface PictureBannerProps extends Omit<ComponentProps<typeof QuonHeroBanner>, 'title'> {
  /** "quon-i-time-calendar-01" */
  icon: string;
  title: string;
  text?: string | undefined;
  /** For tests and automation. */
  partIds?: { picture?: string; title?: string; text?: string };
  /** What to do, or what counts. */
  children?: ReactNode;
}

/** What a page is about, or how far something is, with a picture. */
export const PictureBanner = ({ icon, title, text, partIds = {}, children, ...outer }: PictureBannerProps) => (
  <QuonHeroBanner {...outer}>
    <span slot="start" className="quon-illustration-circle" data-testid={partIds.picture}>
      <svg zrt-icon="" aria-hidden="true">
        <use href={`#${icon}`} />
      </svg>
    </span>
    <h2 slot="caption" data-testid={partIds.title}>
      {title}
    </h2>
    {text && (
      <span slot="description" data-testid={partIds.text}>
        {text}
      </span>
    )}
    {children}
  </QuonHeroBanner>
);
