import { addressText } from '@vandrel/company/address';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import type { ReviewPayrollViewController } from './review-payroll-view-controller';
import type { Key } from './texts/en';

/** Shows where printed checks are sent. Hidden if nothing is printed. */
export const DeliveryCard = observer(function DeliveryCard({
  page,
}: {
  page: ReviewPayrollViewController;
}) {
  const text = useText<Key>();
  const { delivery } = page;
  const { value } = delivery;
  const drawers = inject(PayrollDrawerHelper);
  if (delivery.state === 'loaded' && !value) return null;
  const changeButton = value && !page.isPaid && drawers.hasPackages && (
    <QelButton
      kind="tertiary"
      size="small"
      text="payroll.review.delivery.change"
      onClick={page.openPackageAndDeliveryDrawer}
    />
  );
  return (
    <QelCard header="payroll.review.delivery.title" headerActions={changeButton}>
      <QelLoad
        load={delivery}
        header="payroll.review.delivery.failed"
        text="payroll.review.delivery.failedText"
      >
        {({ deliveryPackageName, deliveryMethodName, deliveryAddress }) => (
          <>
            <p>{deliveryPackageName}</p>
            <p className="payroll-review-note">
              {deliveryMethodName}
              {deliveryAddress?.locAttnTo &&
                ` · ${text('payroll.review.delivery.to', deliveryAddress.locAttnTo)}`}
            </p>
            {deliveryAddress?.postalAddress && (
              <p className="payroll-review-note">{addressText(deliveryAddress.postalAddress)}</p>
            )}
          </>
        )}
      </QelLoad>
    </QelCard>
  );
});
