import './banks.css';
import { type SystemBank, systemBanks } from '@vandrel/company/banks';
import type { JsonPatchOperation } from '@vandrel/company/profile';
import { ensureDeleted } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { observer } from 'mobx-react-lite';
import { bankAnalytics } from './bank-analytics';
import {
  type BankRow,
  type BankRowSite,
  bankPatch,
  bankRow,
  keyOf,
  newBankCorrectionPatch,
  newBankIn,
  newBankRow,
  newSite,
} from './bank-row';
import { BankBanner } from './banner';
import { askToRemoveSite } from './remove-dialog';
import { SiteFields } from './site-fields';

export interface BankDrawerContext {
  /** Missing for a new bank. */
  id?: string;
  isReadOnly?: boolean;
}

class BankController {
  readonly edit = new EditDrawer<BankRow, BankDrawerContext>({
    open: ({ id }) => (id ? this.open(id) : this.openedBank),
    loadCurrent: ({ id }) => (id ? this.readAnew(id) : undefined),
    save: (row, { id }) => {
      const edited = { ...row, address: this.sites };
      return id ? this.change(id, edited) : this.creation.save(edited);
    },
    toast: 'systemBanks.saved',
    onLeave: ({ cause }, { id }) => bankAnalytics.leave({ isSaved: cause === 'saved', isNew: !id }),
  });
  /** The ids of removed sites. The form may still contain them. */
  private removedIds: readonly string[] = [];
  /** The bank as it was when the drawer opened. */
  private openedBank = newBankRow();
  /** The bank as it was when it was last loaded. */
  private presentBank = this.openedBank;
  private readonly creation = new IdempotentSave<BankRow, SystemBank | undefined>({
    create: (row, requestId) => systemBanks.addBank({ requestId }, newBankIn(row)),
    find: async ({ routingNumber }) => {
      const { rows } = await systemBanks.banks({ search: routingNumber });
      return rows;
    },
    isIt: (bank, { routingNumber }) => bank.routingNumber === routingNumber.trim(),
    idOf: ({ id }) => id,
    change: (bank, row) => this.send(bank.id, newBankCorrectionPatch(bankRow(bank), row)),
  });

  constructor() {
    observed(this, { edit: false });
  }
  connect(place: Place) {
    return this.edit.connect(place);
  }

  get sites(): readonly BankRowSite[] {
    return (this.edit.value?.address ?? []).filter(
      ({ id }) => !id || !this.removedIds.includes(id),
    );
  }
  /** A bank needs at least one saved site. In the list, saved sites come before new ones. */
  canRemove(index: number): boolean {
    const savedSites = this.sites.filter(({ id }) => id);
    const isOnlySaved = index === 0 && savedSites.length === 1;
    return this.sites.length > 1 && !isOnlySaved;
  }

  add(): void {
    this.edit.change({ address: [...this.edit.value!.address, newSite()] });
  }
  changeSite(key: string, fields: Partial<BankRowSite>): void {
    const address = this.edit.value!.address.map((site) =>
      keyOf(site) === key ? { ...site, ...fields } : site,
    );
    this.edit.change({ address });
  }
  async remove(site: BankRowSite): Promise<void> {
    if (!site.id) {
      this.edit.change({ address: this.edit.value!.address.filter((one) => one !== site) });
      return;
    }
    const id = this.edit.context!.id!;
    const findSite = async () => {
      const bank = await this.read(id);
      return bank.address.find((one) => one.id === site.id);
    };
    const removeSite = () =>
      ensureDeleted(systemBanks.removeSite({ id, siteId: site.id }), findSite);
    const isRemoved = await askToRemoveSite(site, removeSite);
    if (!isRemoved) return;
    bankAnalytics.removeSite();
    this.removedIds = [...this.removedIds, site.id];
    await toast('systemBanks.addressRemoved');
  }

  private read = async (id: string): Promise<BankRow> => bankRow(await systemBanks.bank({ id }));
  private async open(id: string): Promise<BankRow> {
    this.openedBank = await this.read(id);
    return this.openedBank;
  }
  /**
   * Loads the bank again, but returns the sites as they were at first, because `sitePatch` compares
   * each of their fields.
   */
  private async readAnew(id: string): Promise<BankRow> {
    this.presentBank = await this.read(id);
    return { ...this.presentBank, address: this.openedBank.address };
  }
  private change(id: string, edited: BankRow): Promise<void> {
    return new IdempotentRequest().send(
      () => this.send(id, bankPatch(this.presentBank, this.openedBank, edited)),
      async () => {
        const now = await this.read(id);
        return bankPatch(now, now, edited).length === 0;
      },
    );
  }
  private async send(
    id: string,
    patch: readonly JsonPatchOperation[],
  ): Promise<SystemBank | undefined> {
    return patch.length > 0 ? systemBanks.changeBank({ id }, patch) : undefined;
  }
}

export const BankDrawer = observer(function BankDrawer() {
  const controller = useController(() => new BankController());
  const { edit, sites } = controller;
  const { id, isReadOnly = false } = edit.context ?? {};
  const editTitle = id ? 'systemBanks.edit' : 'systemBanks.add';
  const title = isReadOnly ? 'systemBanks.one' : editTitle;
  return (
    <EditDrawerFrame edit={edit} title={title} save={isReadOnly ? null : undefined}>
      {() => (
        <fieldset className="system-bank" disabled={isReadOnly}>
          <QelField
            {...edit.field('bankName')}
            label="systemBanks.name"
            required
            error="systemBanks.nameMissing"
          />
          <QelField
            {...edit.field('routingNumber')}
            label="systemBanks.routingNumber"
            required
            error="systemBanks.routingNumberWrong"
          >
            {(control) => <input {...control} inputMode="numeric" pattern="\s*\d{9}\s*" />}
          </QelField>
          <QelField {...edit.field('fractionFormNumber')} label="systemBanks.fraction" />
          <BankBanner title="systemBanks.sites" illustration="pin" />
          {sites.map((site, index) => (
            <SiteFields
              key={keyOf(site)}
              site={site}
              index={index}
              onChange={(fields) => controller.changeSite(keyOf(site), fields)}
              onRemove={
                controller.canRemove(index) ? () => void controller.remove(site) : undefined
              }
            />
          ))}
          <div className="system-bank-more">
            <QelButton
              kind="tertiary"
              icon="cross-plus"
              text="systemBanks.addAnotherAddress"
              autoId="addAnotherAddress"
              onClick={() => controller.add()}
            />
          </div>
        </fieldset>
      )}
    </EditDrawerFrame>
  );
});
