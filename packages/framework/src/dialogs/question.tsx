import { ZrtButton } from '@vandrel/zarnet/react/button';
import { autoIdProps } from '../auto-id/auto-id';
import { DialogFrame } from '../kit/dialog-frame';
import type { MessageAction } from '../messages/messages';
import { Phrase } from '../messages/phrase';
import type { DialogProps } from './dialogs';

/** A few words and the answers to them, each a translation key or a ready text. */
export interface Question {
  header?: string;
  text: string;
  args?: readonly unknown[];
  /** The text is markup of our own, also when it is no key. */
  isMarkup?: boolean;
  actions: readonly MessageAction[];
  autoId?: string;
  testId?: string;
}

/** Answers with the id of the chosen action. */
export function QuestionView({ data, hide }: DialogProps<Question, string>) {
  const { header, text, args, isMarkup, actions, autoId, testId } = data;
  const words = <Phrase text={text} args={args} isMarkup={isMarkup} />;
  // Nothing is destroyed by a key that was pressed a moment too long.
  const first = actions.find((action) => action.isDefault && !action.isDestructive) ?? actions[0];
  const buttons = actions.map((action) => (
    <ZrtButton
      key={action.actionId}
      data-variant={action.isDefault ? 'primary' : 'tertiary'}
      data-destructive={action.isDestructive}
      data-autofocus={action === first}
      {...autoIdProps(autoId && `${autoId}.${action.actionId}`)}
      onClick={() => hide(action.actionId)}
    >
      <Phrase text={action.actionName} />
    </ZrtButton>
  ));
  return (
    <DialogFrame title={header || words} actions={buttons.length > 0 && buttons} autoId={autoId} testId={testId}>
      {header && (isMarkup ? words : <div className="qel-dialog-words">{words}</div>)}
    </DialogFrame>
  );
}
