import './census.css';
import { useController } from '@vandrel/framework/controller';
import { useDoubleClickGuard } from '@vandrel/framework/double-click-guard';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { EditFields, SaveButton } from '@vandrel/framework/kit/edit-fields';
import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { ZrtStep } from '@vandrel/zarnet/react/step';
import { ZrtStepper } from '@vandrel/zarnet/react/stepper';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { AddEmployeeForm, steps } from './add-employee';
import { AddedConfirmation } from './added-confirmation';
import { mayOnlyLook } from './census-service';
import { Fields } from './fields';
import { censusTestIds } from './ids';
import { RetirementFields } from './retirement-fields';
import { StaffNote } from './staff-note';
import type { Key } from './texts/en';

/** The drawer that adds an employee to a plan, step by step. */
export const AddEmployeeDrawer = observer(function AddEmployeeDrawer() {
  const text = useText<Key>();
  const adding = useController(() => new AddEmployeeForm());
  const { step, addedEmployee, company } = adding;
  // A double click would skip a step.
  useDoubleClickGuard(() => steps[adding.step]!);
  if (addedEmployee) {
    const actions = (
      <>
        <QelButton text="census.another" onClick={() => adding.addAnother()} />
        <QelButton kind="primary" text="qel.core.label.close" onClick={() => adding.leave()} />
      </>
    );
    return (
      <DrawerFrame title="census.add" subtitle={company?.companyName} actions={actions}>
        <AddedConfirmation result={addedEmployee} message={text('census.added')} />
      </DrawerFrame>
    );
  }
  return (
    <DrawerFrame
      title="census.add"
      subtitle={`census.step.${steps[step]!.id}.text` satisfies Key}
      actions={<Foot adding={adding} />}
    >
      <div className="census">
        <StaffNote />
        <Stepper step={step} />
        <EditFields edit={adding}>
          {() => steps.map(({ id }, index) => <Step key={id} adding={adding} index={index} />)}
        </EditFields>
      </div>
    </DrawerFrame>
  );
});

function Stepper({ step }: { step: number }) {
  const text = useText<Key>();
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place, 450);
  const statusOf = (index: number) => {
    if (index === step) return 'active';
    return index < step ? 'complete' : 'incomplete';
  };
  return (
    <div ref={place}>
      <ZrtStepper>
        {steps.map(({ id }, index) => {
          const name = text(`census.step.${id}`);
          return (
            <ZrtStep key={id} status={statusOf(index)} data-testid={`${censusTestIds.STEP}.${id}`}>
              <span slot="caption">
                {index === step && isNarrow
                  ? text('census.step.narrow', index + 1, steps.length, name)
                  : name}
              </span>
            </ZrtStep>
          );
        })}
      </ZrtStepper>
    </div>
  );
}

interface StepProps {
  adding: AddEmployeeForm;
  index: number;
}

/**
 * One step of the form. The fields of all other steps are hidden and disabled, so they can't
 * prevent the user from continuing.
 */
const Step = observer(function Step({ adding, index }: StepProps) {
  const isCurrent = index === adding.step;
  const place = useRef<HTMLFieldSetElement>(null);
  useLayoutEffect(() => {
    if (!isCurrent) return undefined;
    const focus = () =>
      place.current!.querySelector<HTMLElement>('input, select')?.focus({ preventScroll: true });
    focus();
    // After “Add another”, the fields aren't drawn yet and can't get the focus. So this tries again
    // in the next frame.
    const frame = requestAnimationFrame(() => {
      if (document.activeElement === document.body) focus();
    });
    return () => cancelAnimationFrame(frame);
  }, [isCurrent]);
  const { id, rows } = steps[index]!;
  return (
    <fieldset ref={place} className="census-step" hidden={!isCurrent} disabled={!isCurrent}>
      {id === 'retirement' ? (
        <RetirementFields edit={adding} />
      ) : (
        <div className="census-fields">
          <Fields edit={adding} rows={rows} />
        </div>
      )}
    </fieldset>
  );
});

const Foot = observer(function Foot({ adding }: { adding: AddEmployeeForm }) {
  const text = useText<Key>();
  const { step, isAtEnd } = adding;
  const nameOf = ({ id }: (typeof steps)[number]) => text(`census.step.${id}`);
  return (
    <>
      <div className="census-way">
        <span>{step > 0 && text('census.step.before', nameOf(steps[step - 1]!))}</span>
        <span>{!isAtEnd && text('census.step.next', nameOf(steps[step + 1]!))}</span>
      </div>
      {step > 0 && (
        <QelButton
          text="qel.core.label.back"
          autoId={censusTestIds.BACK}
          disabled={adding.isSending}
          onClick={() => adding.back()}
        />
      )}
      <QelButton
        kind="tertiary"
        text="qel.core.label.cancel"
        autoId={censusTestIds.CANCEL}
        onClick={() => adding.leave()}
      />
      <SaveButton
        edit={adding}
        text={isAtEnd ? 'qel.core.label.save' : 'qel.core.label.continue'}
        autoId={isAtEnd ? censusTestIds.SAVE : censusTestIds.CONTINUE}
        disabled={isAtEnd && mayOnlyLook()}
      />
    </>
  );
});
