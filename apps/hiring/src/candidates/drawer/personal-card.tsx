import { addressText } from '@vandrel/company/address';
import { followLink } from '@vandrel/framework/follow-link';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import { candidateAnalytics } from '../opened/candidate-analytics';
import { useOpenedCandidate } from '../opened/opened-candidate';
import { isWebAddress } from './sites';

export const PersonalCard = observer(function PersonalCard() {
  const { candidate, rights, subject, drawer } = useOpenedCandidate();
  const { email, phone, address, websiteUrl, linkedInUrl } = candidate.applicant;
  const edit = () => {
    candidateAnalytics.edit(subject);
    void drawer.open('vandrel.app.candidatemanagement.drawers.candidateDetails', subject);
  };
  return (
    <QelCard
      header="candidate.personal"
      autoId="personal-information-card"
      headerActions={
        rights.change && (
          <QelButton kind="tertiary" size="small" text="candidate.edit" onClick={edit} />
        )
      }
    >
      <Facts>
        <Fact label="candidate.email">{email && <Contact scheme="mailto" to={email} />}</Fact>
        <Fact label="candidate.phone">{phone && <Contact scheme="tel" to={phone} />}</Fact>
        <Fact label="candidate.address">{addressText(address)}</Fact>
        <Fact label="candidate.website">{websiteUrl && <Site address={websiteUrl} />}</Fact>
        <Fact label="LinkedIn">{linkedInUrl && <Site address={linkedInUrl} isLinkedIn />}</Fact>
      </Facts>
    </QelCard>
  );
});

const validContacts = { mailto: /^[^\s@?&]+@[^\s@?&]+\.[^\s@?&]+$/, tel: /^[+\d][\d\s().-]{5,}$/ };

/** Shows an invalid email address or phone number as text, without a link. */
function Contact({ scheme, to }: { scheme: keyof typeof validContacts; to: string }) {
  if (!validContacts[scheme].test(to)) return to;
  const target = scheme === 'tel' ? to.replace(/[^+\d]/g, '') : to;
  const isPlainPhoneNumber = /^\d{10}$/.test(to);
  return (
    <a href={`${scheme}:${target}`}>{isPlainPhoneNumber ? quon.formats.phone.display(to) : to}</a>
  );
}

/**
 * Shows the address exactly as the applicant typed it, so that users see where it leads before they
 * open it.
 */
function Site({ address, isLinkedIn = false }: { address: string; isLinkedIn?: boolean }) {
  const { subject } = useOpenedCandidate();
  const open = () => {
    candidateAnalytics.openSite(subject, isLinkedIn);
    followLink(address);
  };
  if (!isWebAddress(address)) return address;
  return (
    <QelButton
      kind="tertiary"
      size="small"
      icon="link-out"
      className="candidate-site"
      onClick={open}
    >
      {address}
    </QelButton>
  );
}
