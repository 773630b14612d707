import './messages.css';
import { dayOf } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRichText } from '@vandrel/framework/kit/rich-text';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { memoize } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type Attachment, type Communication, fileNameIn } from '../inbox/communication';
import type { Key } from '../texts/en';
import { download, followMessageLink, linkedAppName } from './links';

interface ShownMessage {
  message: Communication;
  /** The position of the attachment in the list, for test ids. */
  index: number;
  onDelete(message: Communication): Promise<void>;
}

const idOf = ({ index }: ShownMessage, part: string) =>
  `vandrel.app.messages.detail.${index}.${part}`;

export const showMessage = (data: ShownMessage) =>
  void openDialog(MessageDialog, data, {
    width: 680,
    showClose: true,
    closeId: idOf(data, 'button.close'),
    appendClassName: 'messages-dialog',
  });

class MessageDialogController {
  /** The label of an attachment that could not be downloaded. */
  failedDownload: string | undefined = undefined;
  /** One action for each attachment, so that a slow download doesn't block the others. */
  readonly downloading = memoize(
    (attachment: Attachment) => new Action(() => this.download(attachment)),
  );
  readonly deleting = new Action(() => this.delete(), 'message');

  constructor(private readonly props: DialogProps<ShownMessage>) {
    observed(this);
  }

  private async download(attachment: Attachment) {
    this.failedDownload = undefined;
    try {
      await download(attachment);
    } catch (error) {
      Tracker.errors.log(error);
      this.failedDownload = attachment.label;
    }
  }
  private async delete() {
    const { data, hide } = this.props;
    await data.onDelete(data.message);
    hide();
    void toast('messages.deleted');
  }
}

const MessageDialog = observer(function MessageDialog(props: DialogProps<ShownMessage>) {
  const { message, index } = props.data;
  const { title, description, visibleSince, attachments, link, linkType } = message;
  const text = useText<Key>();
  const dates = useDates();
  const dialog = useController(() => new MessageDialogController(props));
  const application = linkedAppName(message);
  const id = (part: string) => idOf(props.data, part);
  const actions = (
    <>
      <QelButton
        destructive
        text="messages.delete"
        loading={dialog.deleting.isRunning}
        onClick={() => void dialog.deleting.run()}
        autoId={id('button.delete')}
      />
      {link && (
        <QelButton
          kind="primary"
          text={application ? text('messages.followTo', application) : 'messages.follow'}
          icon={linkType === 'EXTERNAL' ? 'link-out' : undefined}
          onClick={() => void tracked(() => followMessageLink(message))}
          autoId={id('button.link')}
        />
      )}
    </>
  );
  return (
    <DialogFrame
      title={<span data-testid={id('title')}>{title || text('messages.untitled')}</span>}
      actions={actions}
    >
      <div className="messages-view">
        <small>{dates.day(dayOf(visibleSince), 'long')}</small>
        <QelMessages id="message" />
        <QelRichText markup={description} headings={3} autoId={id('description')} />
        {dialog.failedDownload && (
          <QelAlert
            status="ERROR"
            header="messages.notDownloaded"
            text={text('messages.notDownloadedText', dialog.failedDownload)}
          />
        )}
        {attachments.length > 0 && (
          <ul
            className="messages-files"
            aria-label={text('messages.files')}
            data-testid={`vandrel.app.messages.attachment.${index}`}
          >
            {attachments.map((attachment, position) => (
              <li key={attachment.id ?? position}>
                <ZrtFile
                  icon={extensionOf(attachment.label) || extensionOf(fileNameIn(attachment.link))}
                  data-testid={`vandrel.app.messages.attachment.${index}.${position}`}
                >
                  <span slot="caption">{attachment.label}</span>
                  <IconButton
                    slot="end"
                    icon="disk-downloading"
                    label={text('messages.download', attachment.label)}
                    aria-busy={dialog.downloading(attachment).isRunning || undefined}
                    onClick={() => void dialog.downloading(attachment).run()}
                    data-testid={`vandrel.app.messages.attachment.${index}.${position}.download-button`}
                  />
                </ZrtFile>
              </li>
            ))}
          </ul>
        )}
      </div>
    </DialogFrame>
  );
});
