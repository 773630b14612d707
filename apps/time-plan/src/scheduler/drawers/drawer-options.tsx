import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { useText } from '@vandrel/framework/locale';
import type { Rights } from '../plan-records';
import type { Key } from '../texts/en';

const own = 'vandrel.app.time.admin.scheduler';

interface DrawerOptionsProps {
  of: { rights: Rights; copy(): Promise<void>; remove(): Promise<void> };
  isNeed?: boolean;
}

/** What else can be done with a shift, or a need, than to change it. */
export function DrawerOptions({ of: { rights, copy, remove }, isNeed }: DrawerOptionsProps) {
  const text = useText<Key>();
  const mayCopy = rights.add && rights.edit;
  if (!mayCopy && !rights.delete) return null;
  return (
    <QelFlyout launcher={text(`${own}.options`)} header={text(`${own}.options`)}>
      {mayCopy && <QelFlyoutRow text={text(isNeed ? `${own}.copyNeed` : `${own}.copyOne`)} onClick={() => void copy()} />}
      {rights.delete && <QelFlyoutRow text={text(isNeed ? `${own}.deleteNeed` : `${own}.deleteOne`)} onClick={() => void remove()} />}
    </QelFlyout>
  );
}
