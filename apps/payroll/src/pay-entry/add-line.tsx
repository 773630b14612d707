import { QelButton } from '@vandrel/framework/kit/button';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import type { PayComponentKind } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import type { CheckEntries } from './check-entries';

interface AddLineProps {
  block: CheckEntries;
  kind: PayComponentKind;
  autoId?: string;
  className?: string;
  disabled?: boolean;
}

export const AddLine = observer(function AddLine({ block, kind, ...outer }: AddLineProps) {
  const header = `payroll.entry.add.${kind}` as const;
  const options = block.addableTo(kind).map((component) => ({
    id: component.clientPayComponentId.entityKey,
    displayName: component.name,
    component,
  }));
  if (options.length === 0) return null;
  return (
    <QelOptionSelector
      {...outer}
      launcher={<QelButton kind="tertiary" size="small" icon="cross-plus" text={header} />}
      header={header}
      options={options}
      value={[]}
      onApply={([chosen]) => chosen && block.add(chosen['component'])}
    />
  );
});
