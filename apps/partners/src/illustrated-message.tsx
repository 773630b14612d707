import { useText } from '@vandrel/framework/locale';
import { QuonIllustratedMessage } from '@vandrel/quon/react/illustrated-message';
import type { ReactNode } from 'react';

interface IllustratedMessageProps {
  testId: string;
  glyph: string;
  /** How automation knows the glyph, below the id of the message. */
  glyphId?: string;
  /** A key. */
  caption: string;
  description?: string;
  className?: string;
  /** What to do next. */
  children?: ReactNode;
}

/** A picture with a sentence, in place of what is not there or cannot be shown. */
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
