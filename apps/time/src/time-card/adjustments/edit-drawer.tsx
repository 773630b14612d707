import { useController } from '@vandrel/framework/controller';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { observer } from 'mobx-react-lite';
import { type AdjustmentDrawerContext, AdjustmentForm } from './adjustment-form';
import { AdjustmentFields } from './fields';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PayAdjustmentEditDrawer': AdjustmentDrawerContext;
  }
}

export const PayAdjustmentEditDrawer = observer(function PayAdjustmentEditDrawer() {
  const form = useController(
    () => new AdjustmentForm((context: AdjustmentDrawerContext) => context),
  );
  return (
    <EditDrawerFrame edit={form.edit} title="app.time.adjustments.edit">
      {() => <AdjustmentFields form={form} />}
    </EditDrawerFrame>
  );
});
