import '../charges/charges.css';
import './banks.css';
import { SYSTEM_BANKS_CHANGED, systemBanks } from '@vandrel/company/banks';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { observer } from 'mobx-react-lite';
import { useListTracking } from '../charges/list-use';
import { bankAnalytics } from './bank-analytics';
import { type BankRow, bankRow } from './bank-row';
import { BankBanner } from './banner';

class Banks {
  /** False until the service says that the user can change banks. */
  canChange = false;
  readonly list = list<BankRow>()({
    key: ({ id }) => id,
    // The list is the same for all clients.
    subject: () => 'system',
    load: (_system, { search }) => this.load(search),
    columns: {
      bankName: { text: 'systemBanks.name', sort: 'asc', search: true },
      routingNumber: { text: 'systemBanks.routingNumber', sort: 'asc', search: true },
      cityStatePrefix: { text: 'systemBanks.prefix', sort: 'asc', phone: false },
      fractionFormNumber: { text: 'systemBanks.fraction', phone: false },
      sites: {
        text: 'systemBanks.sites',
        value: ({ address }) => address.length,
        align: 'end',
        sort: 'desc',
      },
    },
    sortedBy: 'bankName',
    size: 50,
    sizes: [50, 100, 200],
    follows: SYSTEM_BANKS_CHANGED,
  });

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    return this.list.connect(place);
  }

  open(id?: string): void {
    openDrawer('vandrel.app.company.drawers.systemBanks.bankDrawer', {
      id,
      isReadOnly: !this.canChange,
    });
  }
  private async load(search: string): Promise<BankRow[]> {
    const { rows, mayChange } = await systemBanks.banks({ search });
    this.canChange = mayChange;
    return rows.flatMap((bank) => (bank.id ? bankRow(bank) : []));
  }
}

/** The list of banks that the firm knows. Only for staff. */
export const SystemBanksPage = observer(function SystemBanksPage() {
  useSubappRegistration();
  const banks = useController(() => new Banks());
  useListTracking(banks.list, bankAnalytics);
  return (
    <>
      <QelUnifiedHeader
        titleKey="systemBanks.title"
        actions={
          banks.canChange && (
            <QelButton kind="primary" text="systemBanks.add" onClick={() => banks.open()} />
          )
        }
      />
      <div className="system-banks">
        <BankBanner title="systemBanks.banner" illustration="bank" hasDirectory />
        <QelList
          list={banks.list}
          label="systemBanks.title"
          onOpen={({ id }) => banks.open(id)}
          empty={
            <QelEmptyStateMessage title="systemBanks.none" description="systemBanks.noneText" />
          }
        />
      </div>
    </>
  );
});
