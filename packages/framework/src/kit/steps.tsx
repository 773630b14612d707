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
/** The beginning of the automation ids of the buttons at the bottom. */
const StepsId = createContext<string | undefined>(undefined);

export interface QelStepsProps<P extends object = object> extends KitProps {
  steps: Steps<any, any, P>;
  props?: P;
  header?: ReactNode;
  /**
   * The title of the error message if a step can't be opened. A text key, or the text itself, as is
   * `failedText`. Without them, the message comes from the service.
   */
  failedHeader?: string;
  failedText?: string;
  errorId?: string;
  /** Shown in place of everything else if there is no step to open. */
  otherwise?: ReactNode;
  /**
   * The beginning of the parts' automation ids, to which ".footer", ".footer.back" and
   * ".footer.next" are added. It defaults to `autoId`.
   */
  partsId?: string;
}
/** Makes `props` required if the views need any. */
type Needed<P extends object> = object extends P ? unknown : { props: P };

/**
 * Shows a wizard: the list of its steps, the service's error messages, and the current step. The
 * children are placed below the step.
 */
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
  const { currentStep, state } = steps;
  // The second click of a double click would skip a step.
  useDoubleClickGuard(() => steps.currentStep ?? steps);
  const text = useText();
  const caption = currentStep && steps.textOf(currentStep.id);
  const label = caption && text(caption);
  const place = useNewContent(currentStep?.id ?? state, label);
  const drawer = useDrawer();
  const isInner = useContext(StepsContext) !== undefined;
  useLayoutEffect(() => {
    steps.frame = { element: place.current!, drawer, isInner };
  }, [steps, place, drawer, isInner]);
  const content = () => {
    if (state === 'failed') {
      const action = { text: 'qel.core.label.retry', run: () => steps.retry() };
      return (
        <Failure header={failedHeader} text={failedText} error={steps.error} action={action} />
      );
    }
    if (!currentStep)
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
        <currentStep.View {...props!} />
        {children}
      </>
    );
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: it need not hold fields.
    <div
      ref={place}
      tabIndex={-1}
      role="group"
      aria-label={label}
      {...outerProps('qel-steps', outer)}
    >
      <StepsContext value={steps}>
        <StepsId value={partsId ?? outer.autoId}>
          {!currentStep && state === 'open' ? (
            otherwise
          ) : (
            <div
              className="qel-step"
              data-opening={(!currentStep && state === 'opening') || undefined}
            >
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
 * Scrolls to the top whenever the content changes. If the focus was lost with the old content, it
 * moves to the new one. Without `label`, the first heading names the content. If the focus was
 * already here, the new name is announced to screen readers.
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
    // The heading may change later, so the label refers to the element.
    element.ariaLabelledByElements = label === undefined && heading ? [heading] : null;
    scrollerOf(element).scrollTo({ top: 0 });
    if (document.activeElement === document.body) element.focus({ preventScroll: true });
    else if (title && document.activeElement === element) announce(title);
  }, [name, label]);
  return place;
}

interface FootProps {
  /** The text of the button that leads to the next step. A text key, or the text itself. */
  text?: string;
  /** True if the user can't continue yet. The step has to explain why. */
  disabled?: boolean;
  /** More buttons, before that one. */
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
    // Prevents the normal submit, which would check the form a second time. That check could remove
    // the service's error messages before the user has read them.
    event.preventDefault();
    if (!form || inject(FormManager).checkForm(form)) void onNext(steps);
  };
  return (
    <div className="qel-step-foot" {...autoIdProps(idOf('footer'))}>
      {steps.hasBack && (
        <QelButton
          text="qel.core.label.back"
          autoId={idOf('footer.back')}
          disabled={steps.isBusy}
          onClick={() => void steps.back()}
        />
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
  /**
   * Has to succeed before the next step opens. In a form, it is only called if all fields are
   * valid, and then counts as saving the form.
   */
  work?(): Promise<T>;
  /**
   * Called with the result of `work`, unless the user has left the step meanwhile. It can open a
   * different step than the next one.
   */
  onDone?(answer: T): unknown;
}

/**
 * The buttons at the bottom of a step. In a `QelForm`, the Enter key also leads to the next step.
 */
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

export interface EditStepProps<T extends object>
  extends Omit<EditFieldsProps<T>, 'edit' | 'save'>,
    Pick<FootProps, 'text'> {
  edit: EditForm<T, any>;
  /**
   * Called with the saved value, unless the user has left the step meanwhile. It can open a
   * different step than the next one.
   */
  onDone?(stored: T): unknown;
}

/**
 * A form as a step of a wizard. The next step opens only when the form is saved. A record that is
 * stored already (`isStored`) is sent only if the user has changed it:
 *
 *     const edit = useController(() => new EditForm({ start: contact ?? {}, isStored: contact !== undefined, save: saveContact }));
 *     <EditStep edit={edit}>{() => <QelField {...edit.field('phone')} label="setup.phone" required />}</EditStep>
 */
export function EditStep<T extends object>({
  edit,
  text,
  actions,
  onDone,
  children,
  ...fields
}: EditStepProps<T>) {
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
