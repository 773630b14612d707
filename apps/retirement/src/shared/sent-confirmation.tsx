import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QuonIllustratedMessage } from '@vandrel/quon/react/illustrated-message';
import { type ReactNode, useLayoutEffect, useRef } from 'react';

interface SentConfirmationProps {
  /** Texts, not text keys. */
  title: string;
  text: ReactNode;
  /** The button that leads to the next page. `text` is a text key. */
  back: { text: string; app: string };
  /** The test ids of its parts start with it, too. */
  testId: string;
}

/** Confirms that something was sent. It replaces the form. */
export function SentConfirmation({ title, text, back, testId }: SentConfirmationProps) {
  const place = useRef<HTMLElementTagNameMap['quon-illustrated-message']>(null);
  // The button that had the focus is gone, so the confirmation takes the focus.
  useLayoutEffect(() => place.current?.focus(), []);
  return (
    <div className="zrt-container" data-testid={testId}>
      <QuonIllustratedMessage ref={place} tabIndex={-1}>
        <span slot="top">
          <QelIcon name="notification-checked" />
        </span>
        <h2 slot="caption" data-testid={`${testId}.caption`}>
          {title}
        </h2>
        <p slot="description" data-testid={`${testId}.description`}>
          {text}
        </p>
        <QelButton
          kind="primary"
          autoId={`${testId}.button`}
          text={back.text}
          onClick={() => openApp(back.app)}
        />
      </QuonIllustratedMessage>
    </div>
  );
}
