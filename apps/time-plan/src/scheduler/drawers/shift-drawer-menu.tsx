import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import type { SectionRights } from '@vandrel/time/rights';

const prefix = 'vandrel.app.time.admin.scheduler';

interface ShiftDrawerMenuProps {
  editing: { rights: SectionRights; copy(): Promise<void>; remove(): Promise<void> };
  isNeed?: boolean;
}

export function ShiftDrawerMenu({
  editing: { rights, copy, remove },
  isNeed,
}: ShiftDrawerMenuProps) {
  const canCopy = rights.add && rights.edit;
  if (!canCopy && !rights.delete) return null;
  return (
    <QelFlyout launcher={`${prefix}.options`} header={`${prefix}.options`}>
      {canCopy && (
        <QelFlyoutRow
          text={isNeed ? `${prefix}.copyNeed` : `${prefix}.copyOne`}
          onClick={() => void copy()}
        />
      )}
      {rights.delete && (
        <QelFlyoutRow
          text={isNeed ? `${prefix}.deleteNeed` : `${prefix}.deleteOne`}
          onClick={() => void remove()}
        />
      )}
    </QelFlyout>
  );
}
