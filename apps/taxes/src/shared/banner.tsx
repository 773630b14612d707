import { QuonHeroBanner } from '@vandrel/quon/react/hero-banner';
import type { ReactNode } from 'react';

interface TaxBannerProps {
  /** "quon-i-time-calendar-01" */
  icon: string;
  title: string;
  text: string;
  autoId?: string;
  /** What to do. */
  children?: ReactNode;
}

/** How far something is, with a picture. */
export const TaxBanner = ({ icon, title, text, autoId, children }: TaxBannerProps) => (
  <QuonHeroBanner data-vndlautoid={autoId}>
    <span slot="start" className="quon-illustration-circle">
      <svg zrt-icon="" aria-hidden="true">
        <use href={`#${icon}`} />
      </svg>
    </span>
    <h2 slot="caption">{title}</h2>
    <span slot="description">{text}</span>
    {children}
  </QuonHeroBanner>
);
