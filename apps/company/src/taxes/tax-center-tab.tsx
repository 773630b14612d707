import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { useCompany } from '@vandrel/framework/place';

/** What the tax offices still want. */
export function TaxCenterTab() {
  const company = useCompany();
  return <QelZrtLazyload component="TaxCenterLandingStandalone" loadArguments={[{ ssoCaid: company.caid }]} />;
}
