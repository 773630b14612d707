import { DeviceProfile } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { ChecksItem } from '../model/checks-item';
import type { Key } from '../pay-entry/texts/en';
import { PayrollState } from '../state/payroll-state';
import { PayrollDrawerHelper } from './payroll-drawer-helper';
import { WorkerNotesService } from './worker-notes-service';

/** The ways from a payee to their record and notes, which another application keeps. */
export class PayeeLinks {
  static readonly registeredName = 'payeeLinks';

  constructor(
    private readonly state = inject(PayrollState),
    private readonly drawers = inject(PayrollDrawerHelper),
    private readonly notes = inject(WorkerNotesService),
    private readonly locale = inject(LocaleService),
  ) {}

  canOpen({ isVendor }: ChecksItem): boolean {
    return this.drawers.has(isVendor ? this.drawers.VENDOR_DRAWER_ID : this.drawers.PARTY_DRAWER_ID);
  }
  open(item: ChecksItem, { tab, fromPayEntry }: { tab?: string; fromPayEntry: boolean }): Promise<void> {
    if (item.agencyInfo) return this.drawers.openVendorDrawer(item.agencyInfo, fromPayEntry);
    const notes = this.lookup(item);
    return this.drawers.openPartyDrawer(item.partyItem, { tab, tabContext: { notes, addNoteClicked: !notes?.length } });
  }

  /** Undefined until they are loaded, and for users who may not read them. */
  getWorkerNotesText(item: ChecksItem): { noteCount: string; displayNote: boolean } | undefined {
    const { payrollSecurity: security } = this.state;
    if (!item.worker || !security?.hasViewAccessToWorkerNotesLink()) return undefined;
    const notes = this.lookup(item);
    if (notes && notes.length > 0) return { noteCount: this.text('PAYEE_ROW_NOTE_COUNT', notes.length), displayNote: true };
    const mayAdd = notes && security.hasFullAccessToWorkerNotesLink() && DeviceProfile.isDesktop && this.canOpen(item);
    return mayAdd ? { noteCount: this.text('PAYEE_ROW_ADD_NOTE'), displayNote: false } : undefined;
  }

  private lookup({ worker }: ChecksItem) {
    return this.notes.lookupWorkerNotes(this.state.key.clientId, worker?.partyID ?? '');
  }
  private text(key: Key, ...args: unknown[]) {
    return this.locale.text(key, args);
  }
}
