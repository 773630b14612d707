import './steps.css';
import { ZrtStep } from '@vandrel/zarnet/react/step';
import { ZrtStepper } from '@vandrel/zarnet/react/stepper';
import { observer } from 'mobx-react-lite';
import { createContext, type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import { useDoubleClickGuard } from '../double-click-guard/double-click-guard';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { Phrase } from '../messages/phrase';
import { scrollerOf } from '../scroller/scroller';
import type { Steps } from '../steps/steps';
import { QelButton } from './button';
import { Failure } from './failure';
import { FormPlace } from './form';
import { type KitProps, outerProps } from './kit-props';
import { QelMessages } from './messages';
import { QelSkeleton } from './skeleton';

const StepsContext = createContext<Steps<any> | undefined>(undefined);

export interface QelStepsProps extends KitProps {
  steps: Steps<any>;
  /** Above the stepper. */
  header?: ReactNode;
  /** What to say when a step does not open, as keys or ready texts. Without them the service speaks for itself. */
  failedHeader?: string;
  failedText?: string;
  /** In place of all this where no step opens. */
  otherwise?: ReactNode;
}

/** The stepper, what the service has against a step, and the step that is shown; `children` stand below it. */
export const QelSteps = observer(function QelSteps({
  steps,
  header,
  failedHeader,
  failedText,
  otherwise,
  children,
  ...outer
}: QelStepsProps) {
  const { shown, state } = steps;
  // The second press would skip a step.
  useDoubleClickGuard(() => steps.shown ?? steps);
  const place = useNewContent(shown?.id ?? state);
  const content = () => {
    if (state === 'failed') {
      const action = { text: 'qel.core.label.retry', run: () => steps.retry() };
      return <Failure header={failedHeader} text={failedText} error={steps.error} action={action} />;
    }
    if (!shown)
      return (
        <div aria-busy="true">
          <QelSkeleton className="zrt-container" />
        </div>
      );
    return (
      <>
        {steps.way.length > 0 && (
          <ZrtStepper className="qel-stepper">
            {steps.way.map((step) => (
              <ZrtStep key={step} status={steps.statusOf(step)}>
                <span slot="caption">
                  <Phrase text={steps.textOf(step) ?? ''} />
                </span>
              </ZrtStep>
            ))}
          </ZrtStepper>
        )}
        <QelMessages id={steps.messages} />
        <shown.View />
        {children}
      </>
    );
  };
  return (
    <div ref={place} tabIndex={-1} {...outerProps('qel-steps', outer)}>
      <StepsContext value={steps}>
        {!shown && state === 'open' ? (
          otherwise
        ) : (
          <div className="qel-step" data-opening={(!shown && state === 'opening') || undefined}>
            {header}
            {content()}
          </div>
        )}
      </StepsContext>
    </div>
  );
});

/** Scrolls each new content to its top and, where the focus has gone with the old content, moves it there. */
function useNewContent(name: string) {
  const place = useRef<HTMLDivElement>(null);
  const former = useRef(name);
  useLayoutEffect(() => {
    if (former.current === name) return;
    former.current = name;
    scrollerOf(place.current).scrollTo({ top: 0 });
    if (document.activeElement === document.body) place.current?.focus({ preventScroll: true });
  }, [name]);
  return place;
}

export interface StepFootProps<T> {
  /** What must have worked before the next step comes. In a form that is valid only. */
  work?(): Promise<T>;
  /** Gets its answer, while it is still wanted. */
  receive?(answer: T): unknown;
  /** What the button says that leads on, as a key or a ready text. */
  text?: string;
  /** Other buttons. */
  children?: ReactNode;
}

/** The buttons at the foot of a step. In a `QelForm`, Enter leads on, too. */
export const StepFoot = observer(function StepFoot<T>({ work, receive, text = 'qel.core.label.continue', children }: StepFootProps<T>) {
  const steps = useContext(StepsContext)!;
  const form = useContext(FormPlace);
  const proceed = () => {
    if (!form || inject(FormManager).checkForm(form)) void steps.next(work, receive);
  };
  return (
    <div className="qel-step-foot">
      {steps.hasBack && <QelButton text="qel.core.label.back" disabled={steps.isBusy} onClick={() => void steps.back()} />}
      {children}
      <QelButton kind="primary" text={text} type={form ? 'submit' : 'button'} loading={steps.isBusy} onClick={proceed} />
    </div>
  );
});
