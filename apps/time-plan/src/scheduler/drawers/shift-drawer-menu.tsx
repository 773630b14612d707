import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import type { SectionRights } from '@vandrel/time/rights';

const own = 'vandrel.app.time.admin.scheduler';

interface ShiftDrawerMenuProps {
  editing: { rights: SectionRights; copy(): Promise<void>; remove(): Promise<void> };
  isNeed?: boolean;
}

export function ShiftDrawerMenu({ editing: { rights, copy, remove }, isNeed }: ShiftDrawerMenuProps) {
  const canCopy = rights.add && rights.edit;
  if (!canCopy && !rights.delete) return null;
  return (
    <QelFlyout launcher={`${own}.options`} header={`${own}.options`}>
      {canCopy && <QelFlyoutRow text={isNeed ? `${own}.copyNeed` : `${own}.copyOne`} onClick={() => void copy()} />}
      {rights.delete && <QelFlyoutRow text={isNeed ? `${own}.deleteNeed` : `${own}.deleteOne`} onClick={() => void remove()} />}
    </QelFlyout>
  );
}
