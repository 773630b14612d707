import { logAndSwallow } from '@vandrel/framework/errors';
import { useText } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { Key } from './texts/en';

const labor = 'www.dol.gov/agencies/ebsa';
const taxes = 'https://www.irs.gov/retirement-plans';

/** Where the law says what a plan has to know of its people. */
export function Rules() {
  const text = useText<Key>();
  return (
    <p className="retirement-rules">
      {text('retirement.rules')} <OutsideLink address={labor} /> {text('retirement.rules.and')} <OutsideLink address={taxes} />.
    </p>
  );
}

const OutsideLink = ({ address }: { address: string }) => (
  <ZrtButton role="link" onClick={() => void openOutside(address).catch(logAndSwallow('The browser has opened no window.'))}>
    {address}
  </ZrtButton>
);
