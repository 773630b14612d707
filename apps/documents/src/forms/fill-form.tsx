import './forms.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { nameOf } from '../data/name';
import { useDocumentsStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { FillFormController, fillFormMessageArea } from './fill-form-controller';
import { FilledSheets } from './filled-sheets';
import { formAnalytics } from './form-analytics';
import { FormFieldInput } from './form-field-input';
import { leaveForm, toList } from './leaving';
import { PrefilledFields, PrefilledNotice } from './prefilled-fields';

/**
 * Shows the form that the user fills in. It takes the place of the list from which it was opened.
 */
export const FillForm = observer(function FillForm() {
  const stage = useDocumentsStage();
  const { company } = usePlace();
  return stage.openedDocument && company ? (
    <Filler key={stage.steps.place.subjectId} caid={company.caid} />
  ) : null;
});

/** `FillFormController` asks about unsaved changes, so the form itself doesn't. */
const neverDirty = () => false;

const Filler = observer(function Filler({ caid }: { caid: string }) {
  const text = useText<Key>();
  const stage = useDocumentsStage();
  const filling = useController(() => new FillFormController(stage, caid));
  const {
    document,
    load,
    sending,
    prefilledFields,
    missingFields,
    asksSignature,
    hasSecondSigner,
  } = filling;
  const hasCustomFields = document.workerEditableCustomFieldIndicator;
  const originTitle = stage.openedDocument?.from ? 'documents.backToTasks' : 'documents.own.title';
  const desk = useRef<HTMLDivElement>(null);
  const isOpen = load.value !== undefined;
  // Keeps track of the focused field, which is highlighted on the page.
  useLayoutEffect(() => {
    if (!isOpen) return undefined;
    const setCurrentField = ({ target }: FocusEvent) => {
      const field = (target as Element).closest<HTMLElement>('[data-field]');
      filling.goTo(field?.dataset['field'] ?? '');
    };
    const place = desk.current;
    place?.addEventListener('focusin', setCurrentField);
    return () => place?.removeEventListener('focusin', setCurrentField);
  }, [filling, isOpen]);
  const added = sending.isRunning ? undefined : filling.addedFieldName;
  useLayoutEffect(() => {
    if (!added) return;
    const input = `[data-field="${CSS.escape(added)}"] :is(input, select, textarea)`;
    desk.current!.querySelector<HTMLElement>(input)?.focus();
  }, [added]);
  const leave = async ({ isCancelled }: { isCancelled: boolean }) => {
    const hasLeft = await leaveForm(filling.guard, toList(stage), { isCancelled });
    if (hasLeft) formAnalytics.leaveFilling(document, isCancelled);
  };
  const goBack = () => (hasCustomFields ? stage.turnTo('values') : leave({ isCancelled: false }));
  return (
    <>
      <QelUnifiedHeader
        titleKey={nameOf(document)}
        breadcrumb={
          <BackLink
            text={hasCustomFields ? 'documents.values.title' : originTitle}
            onClick={() => void goBack()}
          />
        }
      />
      <QelLoad load={load} header="documents.forms.notOpened">
        {({ file, form }) => (
          <div ref={desk} className="forms-desk">
            <QelForm
              id={`${filling.guard}-fields`}
              isDirty={neverDirty}
              onSubmit={filling.sending.run}
              className="forms-side"
            >
              <div className="forms-fields" inert={sending.isRunning}>
                {prefilledFields.length > 0 && <PrefilledNotice text="documents.forms.given" />}
                {hasSecondSigner && (
                  <QelAlert status="INFORMATION" text="documents.forms.secondSigner" />
                )}
                {filling.fields.map((field) => (
                  <FormFieldInput
                    key={field.name}
                    field={field}
                    value={filling.valueIn(field)}
                    onChange={(value) => filling.enter(field, value)}
                  />
                ))}
                <PrefilledFields fields={prefilledFields} valueIn={({ value }) => value} />
              </div>
              <div className="forms-foot">
                <QelMessages id={fillFormMessageArea} />
                {missingFields.length > 0 && (
                  <p role="status">{text('documents.forms.missing', missingFields.length)}</p>
                )}
                <QelButton
                  kind="primary"
                  type="submit"
                  text={asksSignature ? 'documents.sign' : 'qel.core.label.save'}
                  loading={sending.isRunning}
                  autoId="vandrel.app.docmanagement.stage.webviewerView.button.save"
                />
                <QelButton
                  kind="tertiary"
                  text="qel.core.label.cancel"
                  autoId="vandrel.app.docmanagement.stage.webviewerView.button.cancel"
                  onClick={() => void leave({ isCancelled: true })}
                />
              </div>
            </QelForm>
            <FilledSheets
              file={file}
              form={form}
              valueIn={filling.valueIn}
              currentFieldName={filling.currentFieldName}
              onPageChange={filling.lookAt}
              onZoomChange={formAnalytics.zoom}
            />
          </div>
        )}
      </QelLoad>
    </>
  );
});
