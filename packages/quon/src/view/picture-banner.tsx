import { useText } from '@vandrel/framework/locale';
import type { ComponentProps, ReactNode } from 'react';
import { QuonHeroBanner } from '../react/hero-banner';

interface PictureBannerProps extends Omit<ComponentProps<typeof QuonHeroBanner>, 'title'> {
  /** The name of an illustration, such as "quon-i-time-calendar-01". */
  icon: string;
  /** The key of a text, or the text itself. */
  title: string;
  text?: string | undefined;
  partIds?: { picture?: string; title?: string; text?: string };
  /** Buttons or other content below the text. */
  children?: ReactNode;
}

/** A banner with a picture that introduces a page or shows the progress of something. */
export function PictureBanner({
  icon,
  title,
  text,
  partIds = {},
  children,
  ...outer
}: PictureBannerProps) {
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
