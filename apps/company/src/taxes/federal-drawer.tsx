import './taxes.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { loadFederalTaxes } from './state-taxes';
import { TaxCard } from './tax-drawer';

class FederalTaxes {
  readonly drawer = new DrawerBase();
  readonly load = new Load(loadFederalTaxes);

  connect({ id, company }: PlaceInCompany) {
    void this.drawer.register(this, { id });
    return this.load.start(company.caid);
  }
}

/** The drawer with the company's federal taxes. Only the firm can change them. */
export function FederalDrawer() {
  const { load } = useController(() => new FederalTaxes());
  return (
    <DrawerFrame title="company.taxes.federal">
      <QelLoad load={load} skeleton={<QelSkeleton rows={4} />}>
        {(taxes) => (
          <div className="company-taxes">
            {taxes.length === 0 && <QelEmptyStateMessage title="company.taxes.noFederal" />}
            {taxes.map((tax) => (
              <TaxCard key={tax.taxId} tax={tax} />
            ))}
          </div>
        )}
      </QelLoad>
    </DrawerFrame>
  );
}
