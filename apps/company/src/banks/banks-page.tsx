import '../charges/charges.css';
import './banks.css';
import { SYSTEM_BANKS, systemBanks } from '@vandrel/company/banks';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { list } from '@vandrel/framework/list';
import { useSubapp } from '@vandrel/framework/subapps';
import { useListReports } from '../charges/list-use';
import { bankReports } from './bank-analytics';
import { type BankRow, bankRow } from './bank-row';
import { BankBanner } from './banner';
import type { BankKey } from './texts/en';

const bankList = () =>
  list<BankRow>()({
    key: ({ id }) => id,
    // They are the same for all clients.
    of: () => 'system',
    load: async (_system, { search }) => (await systemBanks.banks({ search })).flatMap((bank) => (bank.id ? bankRow(bank) : [])),
    columns: {
      bankName: { text: 'systemBanks.name', sort: 'asc', search: true },
      routingNumber: { text: 'systemBanks.routingNumber', sort: 'asc', search: true },
      cityStatePrefix: { text: 'systemBanks.prefix', sort: 'asc', phone: false },
      fractionFormNumber: { text: 'systemBanks.fraction', phone: false },
      sites: { text: 'systemBanks.sites', value: ({ address }) => address.length, align: 'end', sort: 'desc' },
    },
    sorted: 'bankName',
    size: 50,
    sizes: [50, 100, 200],
    follows: SYSTEM_BANKS,
  });

const open = (id?: string) => openDrawer('vandrel.app.company.drawers.systemBanks.bankDrawer', { id });

/** The banks that the firm knows, for its staff. */
export function SystemBanksPage() {
  useSubapp();
  const banks = useController(bankList);
  useListReports(banks, bankReports);
  return (
    <>
      <QelUnifiedHeader
        titleKey={'systemBanks.title' satisfies BankKey}
        actions={<QelButton kind="primary" text="systemBanks.add" onClick={() => open()} />}
      />
      <div className="system-banks">
        <BankBanner title="systemBanks.banner" illustration="bank" hasDirectory />
        <QelList
          list={banks}
          label="systemBanks.title"
          onOpen={({ id }) => open(id)}
          empty={<QelEmptyStateMessage title="systemBanks.none" description="systemBanks.noneText" />}
        />
      </div>
    </>
  );
}
