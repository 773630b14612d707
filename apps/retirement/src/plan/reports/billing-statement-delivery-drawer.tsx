import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { EditFields, SaveButton } from '@vandrel/framework/kit/edit-fields';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelRadios } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { BillingDeliveryEditor, type DeliveryMethod, deliveryMethods } from './billing-delivery';

const methods = Object.entries(deliveryMethods) as [DeliveryMethod, Key][];

export const BillingStatementDeliveryReportsDrawer = observer(
  function BillingStatementDeliveryReportsDrawer() {
    const text = useText<Key>();
    const delivery = useController(() => new BillingDeliveryEditor());
    const { edit, method } = delivery;
    return (
      <DrawerFrame title="retirement.billingStatementDeliveryReports.drawer">
        <QelLoad load={delivery.load}>
          {({ billingStatementDeliveryIsProcessing: isProcessing }) => (
            <QelCard
              autoId={ids.BILLING_DELIVERY.CARD}
              header="retirement.billingStatementDeliveryReports.drawer.container.header"
              headerActions={
                delivery.canEdit && (
                  <QelButton
                    size="small"
                    autoId={ids.BILLING_DELIVERY.EDIT}
                    text="retirement.billingStatementDeliveryReports.drawer.container.editButton"
                    disabled={isProcessing === true}
                    onClick={() => delivery.setEditMode(true)}
                  />
                )
              }
            >
              {edit ? (
                <EditFields
                  edit={edit}
                  actions={
                    <>
                      <QelButton
                        kind="tertiary"
                        text="qel.core.label.cancel"
                        onClick={() => delivery.setEditMode(false)}
                      />
                      <SaveButton edit={edit} text="qel.core.label.save" />
                    </>
                  }
                >
                  {() => (
                    <QelRadios<DeliveryMethod>
                      {...edit.field('billDelivery')}
                      label="retirement.billingStatementDeliveryReports.drawer.container.content.deliveryMethod.label"
                      required
                      error="retirement.billingStatementDeliveryReports.missing"
                      options={methods}
                    />
                  )}
                </EditFields>
              ) : (
                <div className="quon-collapse-container">
                  <Facts>
                    <Fact label="retirement.billingStatementDeliveryReports.drawer.container.content.deliveryMethod.label">
                      {method ? text(method) : ' '}
                    </Fact>
                  </Facts>
                  {isProcessing && (
                    <p>{text('retirement.billingStatementDeliveryReports.processing')}</p>
                  )}
                </div>
              )}
            </QelCard>
          )}
        </QelLoad>
      </DrawerFrame>
    );
  },
);
