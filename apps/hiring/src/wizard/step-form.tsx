import { useAction } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { usePostingEditor } from './posting-editor';
import type { PostingForm } from './posting-form';

export const StepForm = observer(function StepForm({
  children,
}: {
  children(form: PostingForm): ReactNode;
}) {
  const editor = usePostingEditor();
  return (
    <EditFields edit={editor.edit!} save={null}>
      {(form) => (
        <>
          {children(form)}
          <StepFoot
            work={editor.proceed}
            text={editor.isDraft ? undefined : 'posting.saveAndContinue'}
          >
            <SaveForLaterButton />
          </StepFoot>
        </>
      )}
    </EditFields>
  );
});

/** Saves the posting, so that the user can continue later at this step. */
export const SaveForLaterButton = observer(function SaveForLaterButton() {
  const editor = usePostingEditor();
  const leaving = useAction(editor.leaveForLater, editor.steps.messageArea);
  return (
    <QelButton
      text={editor.isDraft ? 'posting.later' : 'posting.saveAndClose'}
      loading={leaving.isRunning}
      waiting={editor.steps.isBusy}
      onClick={() => void leaving.run()}
    />
  );
});
