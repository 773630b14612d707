import { useText } from '@vandrel/framework/locale';
import { QuonIllustratedMessage } from '@vandrel/quon/react/illustrated-message';
import type { ReactNode } from 'react';

interface IllustratedMessageProps {
  testId: string;
  glyph: string;
  /** The last part of the icon's test id. */
  glyphId?: string;
  /** A text key. */
  caption: string;
  description?: string;
  className?: string;
  children?: ReactNode;
}

export function IllustratedMessage({
  testId,
  glyph,
  glyphId = 'icon',
  caption,
  description,
  className,
  children,
}: IllustratedMessageProps) {
  const text = useText();
  return (
    <QuonIllustratedMessage className={className} data-testid={testId}>
      <span slot="top" className="quon-illustration-circle" data-testid={`${testId}.${glyphId}`}>
        <svg zrt-icon="" aria-hidden="true">
          <use href={`#${glyph}`} />
        </svg>
      </span>
      <strong slot="caption" data-testid={`${testId}.message`}>
        {text(caption)}
      </strong>
      {description && (
        <span slot="description" data-testid={`${testId}.description`}>
          {text(description)}
        </span>
      )}
      {children}
    </QuonIllustratedMessage>
  );
}
