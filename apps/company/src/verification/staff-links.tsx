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
import { verificationCheck } from './verification-check';

const messages = `${idPrefix}.staff.messages`;
const nameOf = ({ userName, userId }: CompanyLink): string => userName ?? userId;

/** Loads the users to whom a company's records belong. Only people with a user account have such a link. */
class CompanyLinks {
  private caid = '';
  private readonly unverifying = new Action((link: CompanyLink) => this.unverify(link), messages);

  readonly list = list<LinkRow>()({
    key: ({ link }) => link.id,
    load: async ({ caid }) => linkRows(await companyLinks.ofCompany({ caid })),
    columns: {
      userName: { text: 'companyVerification.user', value: ({ link }) => nameOf(link), sort: 'asc', search: true },
      status: { text: 'companyVerification.status', draw: ({ row }) => <LinkStatusText {...row} />, sort: 'asc' },
      hireDate: { text: 'companyVerification.hireDate', phone: false },
      unverify: { text: 'companyVerification.actions', draw: observer(({ row: { link, status } }) => this.draw(link, status)) },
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

  private draw(link: CompanyLink, status: LinkRow['status']) {
    if (status !== 'VERIFIED') return null;
    return (
      <QelButton
        size="small"
        loading={this.unverifying.isRunningFor(link)}
        waiting={this.unverifying.isRunning}
        onClick={() => void this.unverifying.run(link)}
      >
        <Unverify />
        <span className="sr-only"> {nameOf(link)}</span>
      </QelButton>
    );
  }
  private async unverify(link: CompanyLink): Promise<void> {
    const question = {
      header: 'companyVerification.unverifyHeader',
      text: 'companyVerification.unverifyText',
      yes: 'companyVerification.unverify',
    } as const satisfies Record<string, LinkKey>;
    if (!(await agreedTo({ ...question, args: [nameOf(link)] }))) return;
    staffLinkAnalytics.unverify();
    const { caid } = this;
    const isUnverified = verificationCheck(undefined, link, () => companyLinks.ofCompany({ caid }));
    await new IdempotentRequest().send(() => companyLinks.unverify({ caid, id: link.id }, {}), isUnverified);
    await toast('companyVerification.unverified');
  }
}

const Unverify = () => useText<LinkKey>()('companyVerification.unverify');

export function StaffLinks() {
  const links = useController(() => new CompanyLinks());
  useEffect(() => staffLinkAnalytics.load(), []);
  return (
    <div className="company-links-staff">
      <QelMessages id={messages} />
      <QelList
        list={links.list}
        label="companyVerification.title"
        empty={<QelEmptyStateMessage title="companyVerification.staffNone" description="companyVerification.staffNoneText" />}
      />
    </div>
  );
}
