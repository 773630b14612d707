import { ZrtButton } from '@vandrel/zarnet/react/button';
import { autoIdProps } from '../auto-id/auto-id';
import { DialogFrame } from '../kit/dialog-frame';
import type { MessageAction } from '../messages/messages';
import { Phrase } from '../messages/phrase';
import type { DialogProps } from './dialogs';

/** A question and its answers. Each text is a translation key, or the text itself. */
export interface Question {
  header?: string;
  text: string;
  args?: readonly unknown[];
  /** The text contains HTML markup written by us, even if it isn't a translation key. */
  isMarkup?: boolean;
  actions: readonly MessageAction[];
  autoId?: string;
  testId?: string;
}

export function QuestionView({ data, hide }: DialogProps<Question, string>) {
  const { header, text, args, isMarkup, actions, autoId, testId } = data;
  const words = <Phrase text={text} args={args} isMarkup={isMarkup} />;
  // The focus doesn't start on a default action that is destructive: a key that is still held down
  // would trigger it.
  const focusedAction =
    actions.find((action) => action.isDefault && !action.isDestructive) ?? actions[0];
  const buttons = actions.map((action) => (
    <ZrtButton
      key={action.actionId}
      data-variant={action.isDefault ? 'primary' : 'tertiary'}
      data-destructive={action.isDestructive}
      data-autofocus={action === focusedAction}
      {...autoIdProps(autoId && `${autoId}.${action.actionId}`)}
      onClick={() => hide(action.actionId)}
    >
      <Phrase text={action.actionName} />
    </ZrtButton>
  ));
  return (
    <DialogFrame
      title={header || words}
      actions={buttons.length > 0 && buttons}
      autoId={autoId}
      testId={testId}
    >
      {header && (isMarkup ? words : <div className="qel-dialog-words">{words}</div>)}
    </DialogFrame>
  );
}
