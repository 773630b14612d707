import './steps.css';
import { announce } from '@vandrel/zarnet/announcer';
import { ZrtStep } from '@vandrel/zarnet/react/step';
import { ZrtStepper } from '@vandrel/zarnet/react/stepper';
import { observer } from 'mobx-react-lite';
import { createContext, type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { useDoubleClickGuard } from '../double-click-guard/double-click-guard';
import { useDrawer } from '../drawers/drawers';
import type { EditForm } from '../edit-form/edit-form';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { useText } from '../locale/locale';
import { Phrase } from '../messages/phrase';
import { scrollerOf } from '../scroller/scroller';
import type { Steps } from '../steps/steps';
import { type ClickHandler, QelButton } from './button';
import { EditFields, type EditFieldsProps } from './edit-fields';
import { Failure } from './failure';
import { FormIdContext } from './form';
import { type KitProps, outerProps } from './kit-props';
import { QelMessages } from './messages';
import { QelSkeleton } from './skeleton';

const StepsContext = createContext<Steps<any, any, any> | undefined>(undefined);
/** By which the buttons at the foot are found. */
const StepsId = createContext<string | undefined>(undefined);

export interface QelStepsProps<P extends object = object> extends KitProps {
  steps: Steps<any, any, P>;
  /** What each view is handed. */
  props?: P;
  /** Above the stepper. */
  header?: ReactNode;
  /** What to say when a step does not open, as keys or ready texts. Without them the service speaks for itself. */
  failedHeader?: string;
  failedText?: string;
  /** For tests and automation: where it shows what the service has against a step. */
  errorId?: string;
  /** In place of all this where no step opens. */
  otherwise?: ReactNode;
  /** For tests and automation: what ".footer", ".footer.back" and ".footer.next" stand behind. Left out, its own id. */
  partsId?: string;
}
/** Views that need something get it. */
type Needed<P extends object> = object extends P ? unknown : { props: P };

/** The stepper, what the service has against a step, and the step that is shown; `children` stand below it. */
export const QelSteps = observer(function QelSteps<P extends object>({
  steps,
  props,
  header,
  failedHeader,
  failedText,
  errorId,
  otherwise,
  children,
  partsId,
  ...outer
}: QelStepsProps<P> & Needed<P>) {
  const { shown, state } = steps;
  // The second press would skip a step.
  useDoubleClickGuard(() => steps.shown ?? steps);
  const text = useText();
  const caption = shown && steps.textOf(shown.id);
  const label = caption && text(caption);
  const place = useNewContent(shown?.id ?? state, label);
  const drawer = useDrawer();
  const isInner = useContext(StepsContext) !== undefined;
  useLayoutEffect(() => {
    steps.frame = { element: place.current!, drawer, isInner };
  }, [steps, place, drawer, isInner]);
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
        {steps.way.length > 1 && (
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
        <QelMessages id={steps.messageArea} autoId={errorId} />
        <shown.View {...props!} />
        {children}
      </>
    );
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: it need not hold fields.
    <div ref={place} tabIndex={-1} role="group" aria-label={label} {...outerProps('qel-steps', outer)}>
      <StepsContext value={steps}>
        <StepsId value={partsId ?? outer.autoId}>
          {!shown && state === 'open' ? (
            otherwise
          ) : (
            <div className="qel-step" data-opening={(!shown && state === 'opening') || undefined}>
              {header}
              {content()}
            </div>
          )}
        </StepsId>
      </StepsContext>
    </div>
  );
});

/**
 * Scrolls each new content to its top and, where the focus has gone with the old content, moves it there. Without a label it is
 * called by its heading. Whoever was there before it had come hears what it is.
 */
function useNewContent(name: string, label: string | undefined) {
  const place = useRef<HTMLDivElement>(null);
  const former = useRef(name);
  useLayoutEffect(() => {
    if (former.current === name) return;
    former.current = name;
    const element = place.current!;
    const heading = element.querySelector('h1');
    const title = label ?? heading?.textContent;
    element.ariaLabel = title ?? null;
    // What it shows may be renamed.
    element.ariaLabelledByElements = label === undefined && heading ? [heading] : null;
    scrollerOf(element).scrollTo({ top: 0 });
    if (document.activeElement === document.body) element.focus({ preventScroll: true });
    else if (title && document.activeElement === element) announce(title);
  }, [name, label]);
  return place;
}

interface FootProps {
  /** What the button says that leads on, as a key or a ready text. */
  text?: string;
  /** Nobody can go on yet: the step says why. */
  disabled?: boolean;
  /** Other buttons. */
  children?: ReactNode;
}

const Foot = observer(function Foot({
  onNext,
  text = 'qel.core.label.continue',
  disabled,
  children,
}: FootProps & { onNext(steps: Steps<any>): unknown }) {
  const steps = useContext(StepsContext)!;
  const form = useContext(FormIdContext);
  const id = useContext(StepsId);
  const idOf = (part: string) => id && `${id}.${part}`;
  const proceed: ClickHandler = (event) => {
    // Submitted as well, the form would be checked once more, maybe after the answer: what that has against it would be gone unread.
    event.preventDefault();
    if (!form || inject(FormManager).checkForm(form)) void onNext(steps);
  };
  return (
    <div className="qel-step-foot" {...autoIdProps(idOf('footer'))}>
      {steps.hasBack && (
        <QelButton text="qel.core.label.back" autoId={idOf('footer.back')} disabled={steps.isBusy} onClick={() => void steps.back()} />
      )}
      {children}
      <QelButton
        kind="primary"
        text={text}
        autoId={idOf('footer.next')}
        type={form ? 'submit' : 'button'}
        disabled={disabled}
        loading={steps.isBusy}
        onClick={proceed}
      />
    </div>
  );
});

export interface StepFootProps<T> extends FootProps {
  /** What must have worked before the next step comes. In a form that is valid only: what that holds is saved then. */
  work?(): Promise<T>;
  /** Gets its answer, while it is still wanted. It may lead elsewhere than to the next step. */
  onDone?(answer: T): unknown;
}

/** The buttons at the foot of a step. In a `QelForm`, Enter leads on, too. */
export function StepFoot<T>({ work, onDone, ...foot }: StepFootProps<T>) {
  const form = useContext(FormIdContext);
  const save = async () => {
    const end = inject(FormManager).startSaving(form);
    const answer = await work!();
    end();
    return answer;
  };
  return <Foot {...foot} onNext={(steps) => steps.next(work && save, onDone)} />;
}

export interface EditStepProps<T extends object> extends Omit<EditFieldsProps<T>, 'edit' | 'save'>, Pick<FootProps, 'text'> {
  edit: EditForm<T, any>;
  /** Gets what is stored then, while it is still wanted. It may lead elsewhere than to the next step. */
  onDone?(stored: T): unknown;
}

/**
 * A form as a step, which leads on only once it is saved. What is stored already (`isStored`) and hasn't been changed isn't sent again:
 *
 *     const edit = useController(() => new EditForm({ start: contact ?? {}, isStored: contact !== undefined, save: saveContact }));
 *     <EditStep edit={edit}>{() => <QelField {...edit.field('phone')} label="setup.phone" required />}</EditStep>
 */
export function EditStep<T extends object>({ edit, text, actions, onDone, children, ...fields }: EditStepProps<T>) {
  const save = (steps: Steps<any>) =>
    steps.save(
      () => edit.store(),
      () => onDone?.(edit.value),
    );
  return (
    <EditFields {...fields} edit={edit} save={null}>
      {(value) => (
        <>
          {children(value)}
          <Foot text={text} onNext={save}>
            {actions}
          </Foot>
        </>
      )}
    </EditFields>
  );
}
