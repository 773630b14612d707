import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Failure } from '@vandrel/framework/kit/failure';
import { useText } from '@vandrel/framework/locale';
import { type FormEvent, useId, useState } from 'react';
import { holdSetByText, holdSetDay } from '../grid/cells';
import { canComment } from '../rules';
import type { Key } from '../texts/en';
import { HoldCommentField } from './hold-comment-field';
import type { PayrollDialogData } from './payroll-dialogs';

/** Shows the comment of a hold. Users with the right can also write one. */
export function HoldCommentDialog({ data, hide }: DialogProps<PayrollDialogData>) {
  const text = useText<Key>();
  const dates = useDates();
  const { manager, payroll } = data;
  const hold = payroll.hold!;
  const [isWriting, setIsWriting] = useState(!hold.comment);
  if (isWriting) return <CommentForm data={data} hide={hide} />;
  const canChange = canComment(manager.user!, payroll) && !manager.isPending(payroll);
  return (
    <DialogFrame
      title="psm.comment"
      actions={
        <>
          {canChange && <QelButton text="psm.editComment" onClick={() => setIsWriting(true)} />}
          <QelButton kind="primary" text="psm.close" onClick={() => hide()} />
        </>
      }
    >
      <p>{payroll.client.name}</p>
      <blockquote className="psm-comment">{hold.comment}</blockquote>
      <small>{text('psm.commentBy', holdSetByText(payroll), dates.day(holdSetDay(payroll)))}</small>
    </DialogFrame>
  );
}

function CommentForm({
  data: { manager, payroll },
  hide,
}: Pick<DialogProps<PayrollDialogData>, 'data' | 'hide'>) {
  const text = useText<Key>();
  const formId = useId();
  const [isSaving, setIsSaving] = useState(false);
  const [isMissing, setIsMissing] = useState(false);
  const [failure, setFailure] = useState<unknown>();
  const hold = payroll.hold!;
  const commentIn = (fields: FormData) => String(fields.get('comment')).trim();
  const cancel = () => {
    manager.commentDrafts.delete(hold.id);
    hide();
  };
  const save = async (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault();
    const form = event.currentTarget;
    const fields = new FormData(form);
    const comment = commentIn(fields);
    setIsMissing(!comment);
    if (!comment || isSaving) return;
    setIsSaving(true);
    setFailure(undefined);
    try {
      await manager.saveHoldComment(payroll, comment, fields.has('copy'));
      hide();
    } catch (error) {
      // The user may have closed the dialog in the meantime.
      if (!form.isConnected) manager.showCommentFailure(payroll);
      setFailure(error);
      setIsSaving(false);
    }
  };
  return (
    <form
      id={formId}
      className="psm-comment-form"
      noValidate
      onChange={({ currentTarget }) =>
        manager.commentDrafts.set(hold.id, commentIn(new FormData(currentTarget)))
      }
      onSubmit={(event) => void save(event)}
    >
      <DialogFrame
        title="psm.comment"
        actions={
          <>
            <QelButton kind="tertiary" text="psm.cancel" waiting={isSaving} onClick={cancel} />
            <QelButton kind="primary" type="submit" text="psm.saveComment" loading={isSaving} />
          </>
        }
      >
        <p>{payroll.client.name}</p>
        {failure !== undefined && <Failure error={failure} />}
        <HoldCommentField
          name="comment"
          autoId="vandrel.payroll.statusManager.holdComment"
          label="psm.comment"
          defaultValue={hold.comment ?? ''}
          draft={manager.commentDrafts.get(hold.id)}
          error={isMissing ? text('psm.commentMissing') : undefined}
        />
        <label className="qel-check">
          <input type="checkbox" name="copy" />
          {text('psm.copyToClient')}
        </label>
      </DialogFrame>
    </form>
  );
}
