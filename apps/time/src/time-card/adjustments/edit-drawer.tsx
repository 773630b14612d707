import { useController } from '@vandrel/framework/controller';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { observer } from 'mobx-react-lite';
import { type AdjustmentContext, AdjustmentForm } from './adjustment-form';
import { AdjustmentFields } from './fields';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PayAdjustmentEditDrawer': AdjustmentContext;
  }
}

/** A pay adjustment that there is already. */
export const PayAdjustmentEditDrawer = observer(function PayAdjustmentEditDrawer() {
  const form = useController(() => new AdjustmentForm((context: AdjustmentContext) => context));
  return (
    <EditFrame edit={form.edit} title="app.time.adjustments.edit">
      {() => <AdjustmentFields form={form} />}
    </EditFrame>
  );
});
