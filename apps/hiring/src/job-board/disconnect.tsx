import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { jobBoardService } from './job-board-service';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.humanresources.tile.hiring.dialog.disconnectAccount';

function DisconnectDialog({ hide }: DialogProps<undefined, 'STAY' | 'DISCONNECT'>) {
  const text = useText<Key>();
  return (
    <DialogFrame
      title={
        <>
          <QelIcon name="link" autoId={`${textPrefix}.link.icon`} />{' '}
          <span data-vndlautoid={`${textPrefix}.title`}>{text(`${textPrefix}.title.label`)}</span>
        </>
      }
      actions={
        <>
          <QelButton
            text={`${textPrefix}.button.stayConnected.text`}
            autoId={`${textPrefix}.button.stayConnected`}
            onClick={() => hide('STAY')}
          />
          <QelButton
            destructive
            text={`${textPrefix}.button.disconnect.text`}
            autoId={`${textPrefix}.button.disconnect`}
            onClick={() => hide('DISCONNECT')}
          />
        </>
      }
    >
      <p data-vndlautoid={`${textPrefix}.body`}>{text(`${textPrefix}.body.label`)}</p>
      <small data-vndlautoid={`${textPrefix}.details.poweredBy.message`}>
        {text('vandrel.app.humanresources.indeed.card.footer.poweredBy.message')}
      </small>
    </DialogFrame>
  );
}

const failure = 'vandrel.app.humanresources.messages.hiring.disconnectAccount';

class IndeedDisconnectAccountFailedMessage extends VandrelMessage {
  static readonly CANCEL = 'CANCEL';
  static readonly RETRY = 'RETRY';
  constructor() {
    const { CANCEL, RETRY } = IndeedDisconnectAccountFailedMessage;
    const actions = [
      { actionId: CANCEL, actionName: `${failure}.button.cancel.text`, isDefault: false },
      { actionId: RETRY, actionName: `${failure}.button.retry.text`, isDefault: true },
    ];
    super(undefined, `${failure}.body.label`, 'ERROR', actions, `${failure}.title.label`);
  }
}

/**
 * Disconnects the company from the job board after the user confirms it. After a failure, the user
 * can retry.
 */
export async function disconnectBoard(caid: string): Promise<void> {
  const options = { appendClassName: 'indeed-disconnect-account-dialog', closeByDocument: true };
  const answer = await openDialog(DisconnectDialog, undefined, options);
  let mustTry = answer === 'DISCONNECT';
  while (mustTry) {
    try {
      return await jobBoardService.disconnect(caid);
    } catch (error) {
      Tracker.errors.log(error);
      mustTry = await agreed(new IndeedDisconnectAccountFailedMessage());
    }
  }
}
