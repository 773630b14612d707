import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QuonIllustratedMessage } from '@vandrel/quon/react/illustrated-message';
import { type ReactNode, useLayoutEffect, useRef } from 'react';

interface SentProps {
  /** Ready texts. */
  title: string;
  text: ReactNode;
  /** Where to go on: a key, and the page. */
  back: { text: string; app: string };
  /** Its parts have it too, followed by which they are. */
  testId: string;
}

/** Something is on its way, in place of the page that has sent it. */
export function SentConfirmation({ title, text, back, testId }: SentProps) {
  const place = useRef<HTMLElementTagNameMap['quon-illustrated-message']>(null);
  // The button that was pressed has gone, and the focus with it.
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
        <QelButton kind="primary" autoId={`${testId}.button`} text={back.text} onClick={() => openApp(back.app)} />
      </QuonIllustratedMessage>
    </div>
  );
}
