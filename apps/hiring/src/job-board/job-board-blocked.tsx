import { httpStatusOf } from '@vandrel/framework/errors';
import { followLink } from '@vandrel/framework/follow-link';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { messageTextOf } from '@vandrel/framework/messages';
import { usePlace } from '@vandrel/framework/place';
import { boardPage, canConnectJobBoard } from './board';
import { connectBoard } from './connect-dialog';
import { isNotConnected, messagesIn } from './job-board-service';
import type { Key } from './texts/en';

const reasonsIn = (error: unknown): readonly string[] =>
  httpStatusOf(error) === 403 ? messagesIn(error).map(messageTextOf) : [];

/**
 * True if a retry wouldn't help. Either the job board has locked the account, or the company has to
 * be connected first.
 */
export const isJobBoardBlocked = (error: unknown): boolean =>
  isNotConnected(error) || reasonsIn(error).length > 0;

export function JobBoardBlockedAlert({
  error,
  onConnected,
}: {
  error: unknown;
  onConnected(): void;
}) {
  const reasons = reasonsIn(error);
  if (reasons.length === 0) return <ConnectJobBoard isExpired onConnected={onConnected} />;
  const page = boardPage('recent');
  return (
    <QelAlert status="ERROR" header="jobs.locked" autoId="hr-posted-jobs.locked">
      <div slot="description" className="jobs-note">
        {reasons.map((reason) => (
          <p key={reason}>{reason}</p>
        ))}
        {page && <QelButton text="jobs.manage" icon="link-out" onClick={() => followLink(page)} />}
      </div>
    </QelAlert>
  );
}

interface ConnectJobBoardProps {
  /** True if the company was connected before. */
  isExpired?: boolean;
  onConnected(): void;
}

/**
 * Asks the user to connect the company to the job board. Users without that right are told whom to
 * ask.
 */
export function ConnectJobBoard({ isExpired = false, onConnected }: ConnectJobBoardProps) {
  const text = useText<Key>();
  const { company } = usePlace();
  const isAllowed = company !== undefined && canConnectJobBoard(company);
  const canConnect = isAllowed && boardPage('connect') !== '';
  const instruction = isExpired ? 'jobs.runOut.text' : 'jobs.connect.text';
  const hindrance = isAllowed ? 'jobs.connect.noAddress' : 'jobs.connect.ask';
  const connect = async () => {
    const isConnected = await connectBoard(company!.caid);
    if (isConnected) onConnected();
  };
  const content = (
    <>
      <p>{text(canConnect ? instruction : hindrance)}</p>
      {canConnect && (
        <QelButton
          kind="primary"
          text={isExpired ? 'jobs.reconnect' : 'jobs.connect'}
          onClick={() => void connect()}
          autoId="vandrel.app.humanresources.tile.hiring.connect"
        />
      )}
    </>
  );
  if (!isExpired) return <div className="jobs-note">{content}</div>;
  return (
    <QelAlert status="WARNING" header="jobs.runOut">
      <div slot="description" className="jobs-note">
        {content}
      </div>
    </QelAlert>
  );
}
