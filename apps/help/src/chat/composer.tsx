import { DeviceProfile } from '@vandrel/framework/device';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { Notice } from '@vandrel/framework/kit/alert';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { checkFiles, type FileFault } from '@vandrel/framework/upload';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import {
  type ClipboardEvent,
  type KeyboardEvent,
  type Ref,
  useEffect,
  useId,
  useRef,
  useState,
} from 'react';
import type { Conversation } from '../conversation/conversation';
import { dispatchChatElementEvent } from '../conversation/element-events';
import { suggest } from '../conversation/suggestions';
import { largestChatFileMb } from '../records/chat';
import { type FailureNotice, nextNotices } from './file-notices';
import type { Key } from './texts/en';

/**
 * Called when the user sends a message, with the number of suggestions and whether the message is
 * one of them.
 */
export type SubmitHandler = (typed: string, suggestionCount: number, isSuggested: boolean) => void;

interface RejectedFile {
  name: string;
  fault: FileFault;
}

interface ComposerProps {
  conversation: Conversation;
  /** The first text in the field, for example from a link. */
  draft?: { text: string };
  field: Ref<HTMLTextAreaElement>;
  isDisabled: boolean;
  onSubmit?: SubmitHandler;
  testId: string;
}

/**
 * The field for a message. It keeps the typed text itself, so that a keystroke doesn't draw the
 * messages again.
 */
export function Composer({
  conversation,
  draft,
  field,
  isDisabled,
  onSubmit,
  testId,
}: ComposerProps) {
  const text = useText<Key | `qel.core.upload.${FileFault}`>();
  const id = useId();
  const [typed, setTyped] = useState('');
  const [files, setFiles] = useState<readonly File[]>([]);
  const [rejected, setRejected] = useState<readonly RejectedFile[]>([]);
  const [suggestions, clearSuggestions] = useSuggestions(typed, conversation);
  const picker = useRef<HTMLInputElement>(null);
  useEffect(() => {
    if (draft) setTyped(draft.text);
  }, [draft]);

  const send = ({ suggestion }: { suggestion?: string } = {}) => {
    const isSuggested = suggestion !== undefined;
    const message = (suggestion ?? typed).trim();
    if (isDisabled || (!message && files.length === 0)) return;
    if (isSuggested)
      dispatchChatElementEvent('trackAutoSuggestionClicked', { suggestion: message });
    dispatchChatElementEvent('trackUserSubmitInput', { text: message });
    if (message) onSubmit?.(message, suggestions.length, isSuggested);
    for (const file of files) conversation.say({ file });
    if (message) conversation.say({ text: message });
    clearSuggestions();
    setTyped('');
    setFiles([]);
  };
  const sendByEnter = (event: KeyboardEvent) => {
    // With an input method such as for Japanese, Enter only confirms a character.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    event.preventDefault();
    send();
  };
  const openPicker = async () => {
    const isAndroidApp = DeviceProfile.isNative && /Android/.test(navigator.userAgent);
    const canPick = !isAndroidApp || (await agreedToLocalFiles(testId));
    if (canPick) picker.current!.click();
  };
  const addFiles = (added: readonly File[]) => {
    const faults = checkFiles(added, { maxSizeMb: largestChatFileMb }, files);
    setRejected([...faults].map(([{ name }, [fault]]) => ({ name, fault: fault! })));
    setFiles([...files, ...added.filter((file) => !faults.has(file))]);
  };
  const paste = (event: ClipboardEvent) => {
    const { files: pasted, types } = event.clipboardData;
    // Cells copied from a spreadsheet also contain a picture. Only the text is wanted.
    if (pasted.length === 0 || types.includes('text/plain')) return;
    event.preventDefault();
    addFiles([...pasted]);
  };
  return (
    <div className="chat-composer" data-testid={testId}>
      <FileNotices conversation={conversation} testId={testId} />
      {rejected.map((file, index) => (
        <Notice
          key={index}
          status="ERROR"
          role="alert"
          text={`${file.name}: ${text(`qel.core.upload.${file.fault}`)}`}
          onDismiss={() => setRejected(rejected.filter((one) => one !== file))}
        />
      ))}
      {suggestions.length > 0 && (
        <ul className="chat-suggestions" aria-label={text('chat.suggestions')}>
          {suggestions.map((term) => (
            <li key={term}>
              <button
                type="button"
                className="chat-chip"
                onClick={() => send({ suggestion: term })}
              >
                {term}
              </button>
            </li>
          ))}
        </ul>
      )}
      {files.length > 0 && (
        <ul className="chat-picked">
          {files.map((file, index) => (
            <li key={`${file.name} ${index}`} className="chat-chip">
              <span>{file.name}</span>
              <IconButton
                icon="cross-close"
                label={text('chat.removeFile', file.name)}
                onClick={() => setFiles(files.filter((one) => one !== file))}
              />
            </li>
          ))}
        </ul>
      )}
      <div className="chat-field">
        <input
          ref={picker}
          type="file"
          multiple
          hidden
          aria-label={text('chat.attach')}
          onChange={({ target }) => {
            addFiles([...target.files!]);
            // Otherwise the browser doesn't report it when the user picks the same file again.
            target.value = '';
          }}
        />
        <IconButton
          icon="attachment-file"
          label={text('chat.attach')}
          disabled={isDisabled}
          onClick={() => void openPicker()}
        />
        <ZrtInputContainer>
          <label slot="label" className="sr-only" htmlFor={id}>
            {text('chat.message')}
          </label>
          <textarea
            ref={field}
            id={id}
            rows={1}
            enterKeyHint="send"
            placeholder={text('chat.placeholder')}
            disabled={isDisabled}
            value={typed}
            data-autofocus
            onChange={({ target }) => setTyped(target.value)}
            onKeyDown={sendByEnter}
            onPaste={paste}
          />
        </ZrtInputContainer>
        <IconButton
          icon="chat-send"
          label={text('chat.send')}
          disabled={isDisabled}
          onClick={() => send()}
        />
      </div>
    </div>
  );
}

function useSuggestions(typed: string, conversation: Conversation) {
  const [suggestions, setSuggestions] = useState<readonly string[]>([]);
  useEffect(() => {
    const request = new AbortController();
    // Suggestions are questions for the assistant. An agent is a person, and a suggestion would
    // replace the text that is meant for them.
    const isForAssistant = conversation.agentStatus !== 'connected';
    void suggest(isForAssistant ? typed : '', request.signal).then((found) => {
      if (request.signal.aborted) return;
      // Keeps the same empty list, so that most keystrokes don't draw the field again.
      setSuggestions((before) => (found.length === 0 && before.length === 0 ? before : found));
    });
    return () => request.abort();
  }, [typed, conversation]);
  return [suggestions, () => setSuggestions([])] as const;
}

/**
 * Android also offers files that are only in the cloud, but can't upload them. Resolves with true
 * if the user still wants to choose a file.
 */
async function agreedToLocalFiles(testId: string): Promise<boolean> {
  const question = {
    header: 'chat.androidCloudModalTitle',
    text: 'chat.androidCloudModalBody',
    actions: [
      { actionId: 'cancel', actionName: 'chat.androidCloudModalCancel', isDefault: false },
      { actionId: 'ok', actionName: 'chat.androidCloudModalOk', isDefault: true },
    ],
    testId: `${testId}.androidModal`,
    autoId: `${testId}.androidModal`,
  };
  const { closePromise } = inject(IVandrelDialogService).ask(question, {
    closeByEscape: true,
    closeByDocument: true,
  });
  const { value } = await closePromise;
  return value === 'ok';
}

const FileNotices = observer(function FileNotices({
  conversation,
  testId,
}: {
  conversation: Conversation;
  testId: string;
}) {
  const text = useText<Key>();
  const [notices, setNotices] = useState<readonly FailureNotice[]>([]);
  const files = conversation.outgoing.filter(({ file }) => file);
  const failedFiles = files.filter(({ state }) => state !== 'waiting');
  const next = nextNotices(notices, {
    fileIds: files.map(({ id }) => id),
    failedIds: failedFiles.map(({ id }) => id),
  });
  if (next !== notices) setNotices(next);
  const dismiss = (notice: FailureNotice) =>
    setNotices(next.map((one) => (one === notice ? { ...one, isDismissed: true } : one)));
  return next.map((notice, index) => {
    const { ids, isDismissed } = notice;
    if (isDismissed) return null;
    const message =
      ids.length === 1 ? text('chat.uploadFailed.one') : text('chat.uploadFailed.many', ids.length);
    return (
      <div key={ids[0]} data-testid={`${testId}.notification.${index}`}>
        <Notice status="ERROR" role="alert" text={message} onDismiss={() => dismiss(notice)} />
      </div>
    );
  });
});
