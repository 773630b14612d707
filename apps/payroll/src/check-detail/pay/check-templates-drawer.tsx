import './pay.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCardList } from '@vandrel/framework/kit/rows';
import type { Place } from '@vandrel/framework/place';
import type { CheckTemplateRecord } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { PayrollState } from '../../state/payroll-state';

export interface CheckTemplatesContext {
  /** Called once the drawer has closed. */
  onChoose(templateId: string): void;
}

class CheckTemplates {
  private readonly drawer = new DrawerBase<CheckTemplatesContext>();
  private readonly data = inject(PayrollState).clientPayrollData;

  connect({ id }: Place) {
    void this.drawer.register(this, { id });
  }

  get templates(): readonly CheckTemplateRecord[] {
    return this.data?.checkTemplates ?? [];
  }
  linesOf({ clientPayCompIds }: CheckTemplateRecord): string {
    const names = new Map(
      this.data?.clientPayComponents.map((one) => [one.clientPayComponentId.entityKey, one.name]),
    );
    return clientPayCompIds.map((id) => names.get(id)).join(', ');
  }
  async choose({ id }: CheckTemplateRecord): Promise<void> {
    const { context } = this.drawer;
    await this.drawer.goBack();
    context?.onChoose(id.entityKey);
  }
}

export const CheckTemplatesDrawer = observer(function CheckTemplatesDrawer() {
  const controller = useController(() => new CheckTemplates());
  const { templates } = controller;
  return (
    <DrawerFrame title="payroll.pay.templates" subtitle="payroll.pay.templates.text">
      {templates.length === 0 && <QelEmptyStateMessage title="payroll.pay.templates.none" />}
      <QelCardList className="payroll-templates">
        {templates.map((template) => (
          <li key={template.id.entityKey}>
            <div>
              <strong>{template.name}</strong>
              <small>{controller.linesOf(template)}</small>
            </div>
            <QelButton
              size="small"
              text="payroll.pay.templates.use"
              autoId={`vandrel.app.payroll.drawer.checkTemplates.${template.id.entityKey}`}
              onClick={() => void controller.choose(template)}
            />
          </li>
        ))}
      </QelCardList>
    </DrawerFrame>
  );
});
