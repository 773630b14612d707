import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { useCompany } from '@vandrel/framework/place';

/** The tab that shows what tax agencies still need from the company. */
export function TaxCenterTab() {
  const company = useCompany();
  return (
    <QelZrtLazyload
      component="TaxCenterLandingStandalone"
      loadArguments={[{ ssoCaid: company.caid }]}
    />
  );
}
