import './verification.css';
import { COMPANY_LINKS_CHANGED, type CompanyLink, companyLinks } from '@vandrel/company/links';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { optionsFilter } from '@vandrel/framework/filters';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { staffLinkAnalytics } from './link-analytics';
import { idPrefix } from './link-dialogs';
import { type LinkRow, linkRows } from './link-rows';
import { LinkStatusText, statusTexts } from './link-status';
import type { LinkKey } from './texts/en';

const messages = `${idPrefix}.staff.messages`;
const nameOf = ({ userName, userId }: CompanyLink): string => userName ?? userId;

/**
 * Loads the users to whom a company's records belong. Only people with a user account have such a
 * link.
 */
class CompanyLinks {
  private caid = '';
  private readonly unverifying = new Action((link: CompanyLink) => this.unverify(link), messages);

  readonly list = list<LinkRow>()({
    key: ({ link }) => link.id,
    load: async ({ caid }) => linkRows(await companyLinks.ofCompany({ caid })),
    columns: {
      userName: {
        text: 'companyVerification.user',
        value: ({ link }) => nameOf(link),
        sort: 'asc',
        search: true,
      },
      status: {
        text: 'companyVerification.status',
        draw: ({ row }) => <LinkStatusText status={row.status} />,
        sort: 'asc',
      },
      hireDate: { text: 'companyVerification.hireDate', phone: false },
      unverify: {
        text: 'companyVerification.actions',
        draw: observer(({ row }) => this.drawButton(row)),
      },
    },
    sortedBy: 'userName',
    filters: { status: optionsFilter(statusTexts) },
    size: 50,
    follows: COMPANY_LINKS_CHANGED,
  });

  connect(place: Place) {
    this.caid = place.company?.caid ?? '';
    return this.list.connect(place);
  }

  private drawButton({ link, status }: LinkRow) {
    if (status !== 'VERIFIED') return null;
    return (
      <QelButton
        size="small"
        loading={this.unverifying.isRunningFor(link)}
        waiting={this.unverifying.isRunning}
        onClick={() => void this.unverifying.run(link)}
      >
        <UnverifyText />
        <span className="sr-only"> {nameOf(link)}</span>
      </QelButton>
    );
  }
  private async unverify(link: CompanyLink): Promise<void> {
    const isAgreed = await agreedTo({
      header: 'companyVerification.unverifyHeader' satisfies LinkKey,
      text: 'companyVerification.unverifyText' satisfies LinkKey,
      yes: 'companyVerification.unverify' satisfies LinkKey,
      args: [nameOf(link)],
    });
    if (!isAgreed) return;
    staffLinkAnalytics.unverify();
    const { caid } = this;
    const isUnverified = async () => {
      const links = await companyLinks.ofCompany({ caid });
      return links.some(({ id, verification }) => id === link.id && verification === undefined);
    };
    await new IdempotentRequest().send(
      () => companyLinks.unverify({ caid, id: link.id }, {}),
      isUnverified,
    );
    await toast('companyVerification.unverified');
  }
}

/** A component of its own, because only components can read texts. */
function UnverifyText() {
  const text = useText<LinkKey>();
  return text('companyVerification.unverify');
}

export function StaffLinks() {
  const links = useController(() => new CompanyLinks());
  useEffect(() => staffLinkAnalytics.load(), []);
  return (
    <div className="company-links-staff">
      <QelMessages id={messages} />
      <QelList
        list={links.list}
        label="companyVerification.title"
        empty={
          <QelEmptyStateMessage
            title="companyVerification.staffNone"
            description="companyVerification.staffNoneText"
          />
        }
      />
    </div>
  );
}
