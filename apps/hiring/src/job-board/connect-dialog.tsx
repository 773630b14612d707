import './jobs.css';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { followLink } from '@vandrel/framework/follow-link';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { openOutside } from '@vandrel/framework/open-outside';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { observer } from 'mobx-react-lite';
import { boardPage } from './board';
import { jobBoardService } from './job-board-service';
import type { Key } from './texts/en';

/**
 * How often the page checks whether the user has accepted, and for how long, in milliseconds. The
 * job board's window sends no event.
 */
const checkInterval = 2000;
const maxWait = 5 * 60_000;

class ConnectController {
  /** `late` means that the time is over. The user may have declined. */
  phase: 'asked' | 'waiting' | 'late' = 'asked';
  readonly opening = new Action(() => this.open(), 'jobs-connect');
  private stop: (() => void) | undefined = undefined;

  constructor(
    private readonly caid: string,
    private readonly onConnected: () => void,
  ) {
    observed(this);
  }
  connect() {
    return () => this.stop?.();
  }

  private async open() {
    await openOutside(boardPage('connect', { caid: this.caid }), {
      name: 'job-board',
      width: 640,
      height: 720,
    });
    this.wait();
  }

  private wait() {
    this.stop?.();
    this.phase = 'waiting';
    let isStopped = false;
    let isChecking = false;
    const deadline = Date.now() + maxWait;
    const check = async () => {
      if (isChecking) return;
      isChecking = true;
      // An expired connection still exists, so only a successful request shows that it works.
      const isConnected = await jobBoardService.countActive(this.caid).then(
        () => true,
        () => false,
      );
      isChecking = false;
      if (isStopped) return;
      if (isConnected) {
        this.stop?.();
        this.onConnected();
      } else if (Date.now() > deadline) {
        this.stop?.();
        this.phase = 'late';
      }
    };
    const stopChecking = repeatWhileVisible(() => void check(), checkInterval);
    this.stop = () => {
      isStopped = true;
      stopChecking();
    };
  }
}

const autoId = 'vandrel.app.humanresources.dialogs.indeedTermsAndConditionsPrompt';

const ConnectDialog = observer(function ConnectDialog({
  data: { caid },
  hide,
  cancel,
}: DialogProps<{ caid: string }>) {
  const text = useText<Key>();
  const { phase, opening } = useController(() => new ConnectController(caid, () => hide(true)));
  const terms = boardPage('terms');
  const isWaiting = phase === 'waiting';
  return (
    <DialogFrame
      title={isWaiting ? 'jobs.connecting' : 'jobs.connect'}
      autoId={autoId}
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="qel.core.label.cancel"
            onClick={() => cancel()}
            autoId={`${autoId}.secondary`}
          />
          <QelButton
            kind={isWaiting ? 'secondary' : 'primary'}
            text={phase === 'asked' ? 'jobs.agree' : 'jobs.openAgain'}
            icon="link-out"
            loading={opening.isRunning}
            onClick={() => void opening.run()}
            autoId={`${autoId}.primary`}
          />
        </>
      }
    >
      <div className="jobs-note">
        <QelMessages id="jobs-connect" />
        {phase === 'late' && <QelAlert status="WARNING" header="jobs.late" text="jobs.late.text" />}
        <p role={isWaiting ? 'status' : undefined}>
          {text(isWaiting ? 'jobs.connecting.text' : 'jobs.terms.text')}
        </p>
        {phase === 'asked' && terms && (
          <QelButton
            kind="tertiary"
            size="small"
            icon="link-out"
            text="jobs.terms"
            onClick={() => followLink(terms, '_system')}
          />
        )}
      </div>
    </DialogFrame>
  );
});

/**
 * Asks the user to accept the job board's terms, and waits until the company is connected. Resolves
 * with false if it isn't.
 */
export async function connectBoard(caid: string): Promise<boolean> {
  const options = { appendClassName: 'terms-and-conditions-confirm-prompt', closeByDocument: true };
  const answer = await openDialog(ConnectDialog, { caid }, options);
  const isConnected = answer === true;
  if (isConnected) jobBoardService.tellConnected();
  return isConnected;
}
