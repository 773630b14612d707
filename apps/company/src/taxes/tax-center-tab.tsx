import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { usePlace } from '@vandrel/framework/place';

/** What the tax offices still want. */
export function TaxCenterTab() {
  const { company } = usePlace();
  return <QelZrtLazyload component="TaxCenterLandingStandalone" loadArguments={[{ ssoCaid: company!.caid }]} />;
}
