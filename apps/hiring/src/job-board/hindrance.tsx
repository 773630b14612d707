import { statusOf } from '@vandrel/framework/errors';
import { followLink } from '@vandrel/framework/follow-link';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { textIn } from '@vandrel/framework/messages';
import { usePlace } from '@vandrel/framework/place';
import { boardPage, mayConnect } from './board';
import { connectBoard } from './connect-dialog';
import { isNotConnected, messagesIn } from './jobs-service';
import type { Key } from './texts/en';

const reasonsIn = (error: unknown): readonly string[] => (statusOf(error) === 403 ? messagesIn(error).map(textIn) : []);

/** Nothing that another try would help: the job board has locked the account and says why, or has to be connected. */
export const isHindrance = (error: unknown): boolean => isNotConnected(error) || reasonsIn(error).length > 0;

export function Hindrance({ error, onConnected }: { error: unknown; onConnected(): void }) {
  const reasons = reasonsIn(error);
  if (reasons.length === 0) return <ToConnect hasRunOut onConnected={onConnected} />;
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

interface ToConnectProps {
  /** It has been connected before. */
  hasRunOut?: boolean;
  onConnected(): void;
}

/** What stands where the job board has to be connected first: only some may do that. */
export function ToConnect({ hasRunOut = false, onConnected }: ToConnectProps) {
  const text = useText<Key>();
  const { company } = usePlace();
  const isAllowed = company !== undefined && mayConnect(company);
  const canConnect = isAllowed && boardPage('connect') !== '';
  const next = hasRunOut ? 'jobs.runOut.text' : 'jobs.connect.text';
  const connect = async () => {
    if (await connectBoard(company!.caid)) onConnected();
  };
  const words = (
    <>
      <p>{text(canConnect ? next : isAllowed ? 'jobs.connect.noAddress' : 'jobs.connect.ask')}</p>
      {canConnect && (
        <QelButton
          kind="primary"
          text={hasRunOut ? 'jobs.reconnect' : 'jobs.connect'}
          onClick={() => void connect()}
          autoId="vandrel.app.humanresources.tile.hiring.connect"
        />
      )}
    </>
  );
  if (!hasRunOut) return <div className="jobs-note">{words}</div>;
  return (
    <QelAlert status="WARNING" header="jobs.runOut">
      <div slot="description" className="jobs-note">
        {words}
      </div>
    </QelAlert>
  );
}
