import './verification.css';
import { COMPANY_LINKS_CHANGED, companyLinks } from '@vandrel/company/links';
import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { reloadPage } from '@vandrel/framework/open-outside';
import { toast } from '@vandrel/framework/toasts';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { linkAnalyticsByPlace, type OwnLinksPlace } from './link-analytics';
import { askAboutLink, idPrefix } from './link-dialogs';
import { type LinkRow, linkRows } from './link-rows';
import { LinkStatusText } from './link-status';
import { askForPasscode } from './passcode-dialog';
import type { LinkKey } from './texts/en';
import { hasVerification } from './verification-check';

/** Loads the records of companies that may belong to the user. */
class OwnLinks {
  readonly messages = `${idPrefix}.messages`;
  readonly load = new Load(async () => linkRows(await companyLinks.mine()), {
    follows: COMPANY_LINKS_CHANGED,
  });
  readonly verifying = new Action((row: LinkRow) => this.verify(row), this.messages);
  readonly declining = new Action((row: LinkRow) => this.decline(row), this.messages);
  readonly removing = new Action((row: LinkRow) => this.remove(row), this.messages);

  constructor(
    private readonly place: OwnLinksPlace,
    private readonly onVerified?: () => void,
  ) {}

  connect() {
    linkAnalyticsByPlace[this.place].load();
    return this.load.start();
  }

  async askForHelp({ clientName }: LinkRow): Promise<void> {
    const answer = await askAboutLink('startChat', clientName);
    if (answer !== 'start-chat') return;
    await quon.api
      .loadChatDialog({ action: 'ConnectAgent', consumer: 'CompanyVerification' })
      .catch(logAndSwallow('The chat has not opened.'));
  }

  private async verify({ link, phone, email, clientName }: LinkRow): Promise<void> {
    if (!phone && !email) {
      await askAboutLink('noContactInfo', clientName);
      return;
    }
    const isVerified = await askForPasscode(link, this.place);
    if (!isVerified) return;
    this.onVerified?.();
    await toast('companyVerification.verified');
  }
  private async decline({ link, clientName }: LinkRow): Promise<void> {
    const answer = await askAboutLink('dismissLink', clientName);
    if (answer !== 'do-not-verify') return;
    linkAnalyticsByPlace[this.place].dismiss();
    const sendDecline = () => companyLinks.decline({ id: link.id }, {});
    await new IdempotentRequest().send(sendDecline, () => hasVerification(link, 'DECLINED'));
    await toast('companyVerification.declined');
  }
  private async remove({ link, clientName, status }: LinkRow): Promise<void> {
    const answer = await askAboutLink('unlink', clientName);
    if (answer !== 'unlink') return;
    const findLink = async () => {
      const links = await companyLinks.mine();
      return links.find(({ id }) => id === link.id);
    };
    await ensureDeleted(companyLinks.remove({ id: link.id }), findLink);
    // The user may have lost access to the company that is open, so the page has to reload.
    if (status === 'VERIFIED') await reloadPage();
    else await toast('companyVerification.removed');
  }
}

interface OwnLinksListProps {
  links: OwnLinks;
  /** Missing if there is no one to chat with. */
  canChat?: boolean;
}

export const OwnLinksList = observer(function OwnLinksList({ links, canChat }: OwnLinksListProps) {
  return (
    <>
      <QelMessages id={links.messages} />
      <QelLoad
        load={links.load}
        skeleton={<QelSkeleton className="zrt-container" rows={4} />}
        className="company-links"
      >
        {(rows) =>
          rows.length === 0 ? (
            <QelEmptyStateMessage
              title="companyVerification.none"
              description="companyVerification.noneText"
            />
          ) : (
            rows.map((row) => (
              <OwnLink key={row.link.id} row={row} links={links} canChat={canChat} />
            ))
          )
        }
      </QelLoad>
    </>
  );
});

const OwnLink = observer(function OwnLink({
  row,
  links,
  canChat,
}: OwnLinksListProps & { row: LinkRow }) {
  const text = useText<LinkKey>();
  const {
    status,
    clientName = text('companyVerification.company'),
    clientNumber,
    hireDate,
    explicitlyLinkedToOther,
  } = row;
  const { verifying, declining, removing } = links;
  const isBusy = verifying.isRunning || declining.isRunning || removing.isRunning;
  const button = (kind: 'primary' | 'tertiary', key: LinkKey, action: Action<[LinkRow]>) => (
    <QelButton
      kind={kind}
      size="small"
      loading={action.isRunningFor(row)}
      waiting={isBusy}
      onClick={() => void action.run(row)}
    >
      {text(key)}
      <span className="sr-only"> {clientName}</span>
    </QelButton>
  );
  const canDecline = status === 'OPEN' || status === 'ELSEWHERE';
  const canRemove = status === 'VERIFIED' || status === 'DECLINED';
  const canVerify = status === 'OPEN' || (status === 'DECLINED' && !explicitlyLinkedToOther);
  return (
    <QelCard
      autoId={`${idPrefix}.${row.id}`}
      header={clientName}
      headerActions={<LinkStatusText status={status} />}
      actions={
        <>
          {canDecline && button('tertiary', 'companyVerification.decline', declining)}
          {canRemove && button('tertiary', 'companyVerification.remove', removing)}
          {canVerify && button('primary', 'companyVerification.verify', verifying)}
          {status === 'ELSEWHERE' && canChat && (
            <QelButton
              size="small"
              text="companyVerification.help"
              onClick={() => void links.askForHelp(row)}
            />
          )}
        </>
      }
    >
      {status === 'ELSEWHERE' && <p>{text('companyVerification.elsewhere')}</p>}
      <Facts>
        <Fact label="companyVerification.clientNumber">{clientNumber}</Fact>
        <Fact label="companyVerification.hireDate">{hireDate}</Fact>
      </Facts>
    </QelCard>
  );
});

export const useOwnLinks = (place: OwnLinksPlace, onVerified?: () => void) =>
  useController(() => new OwnLinks(place, onVerified));
