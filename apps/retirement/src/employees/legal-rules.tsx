import { followLink } from '@vandrel/framework/follow-link';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { Key } from './texts/en';

const labor = 'www.dol.gov/agencies/ebsa';
const taxes = 'https://www.irs.gov/retirement-plans';

/** Links to the laws that say which employee data a plan needs. */
export function LegalRules() {
  const text = useText<Key>();
  return (
    <p className="retirement-rules">
      {text('retirement.rules')} <OutsideLink address={labor} /> {text('retirement.rules.and')}{' '}
      <OutsideLink address={taxes} />.
    </p>
  );
}

const OutsideLink = ({ address }: { address: string }) => (
  <ZrtButton role="link" onClick={() => followLink(address)}>
    {address}
  </ZrtButton>
);
