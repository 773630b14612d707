import { DeviceProfile } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { canOpenPerson, openPerson, type PersonView } from '@vandrel/people/drawers';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayrollState } from '../state/payroll-state';
import type { Key } from '../texts/en';
import { PayrollDrawerHelper } from './payroll-drawer-helper';
import { WorkerNotesService } from './worker-notes-service';

/** Opens a payee's record and notes, which belong to another application. */
export class PayeeLinks {
  static readonly registeredName = 'payeeLinks';
  private readonly state = inject(PayrollState);
  private readonly drawers = inject(PayrollDrawerHelper);
  private readonly notes = inject(WorkerNotesService);
  private readonly locale = inject(LocaleService);

  canOpen({ isVendor, worker }: PayrollPayee): boolean {
    if (isVendor) return this.drawers.has(this.drawers.VENDOR_DRAWER_ID);
    return Boolean(worker?.partyID && worker.workerID) && canOpenPerson();
  }
  async open(
    payee: PayrollPayee,
    { view, fromPayEntry }: { view?: PersonView; fromPayEntry: boolean },
  ): Promise<void> {
    if (payee.agencyInfo) return this.drawers.openVendorDrawer(payee.agencyInfo, fromPayEntry);
    const { caid: ssoCaid, displayId: clientId } = this.state.client!;
    const { partyID: weid, workerID } = payee.worker!;
    if (!weid || !workerID) return;
    // Without notes, the link says "Add note".
    const addNoteClicked = view === 'notes' && this.notesOf(payee)?.length === 0;
    await openPerson(
      { ssoCaid, clientId, weid, workerId: workerID.entityKey, addNoteClicked },
      view,
    );
  }

  /**
   * Returns the text for a worker's notes. Undefined until they are loaded, and for users who may
   * not read them.
   */
  getWorkerNotesText(payee: PayrollPayee): { noteCount: string; displayNote: boolean } | undefined {
    const { payrollSecurity: security } = this.state;
    if (!payee.worker || !security?.hasViewAccessToWorkerNotesLink()) return undefined;
    const notes = this.notesOf(payee);
    if (notes && notes.length > 0)
      return { noteCount: this.text('PAYEE_ROW_NOTE_COUNT', notes.length), displayNote: true };
    const mayAdd =
      notes &&
      security.hasFullAccessToWorkerNotesLink() &&
      DeviceProfile.isDesktop &&
      this.canOpen(payee);
    return mayAdd ? { noteCount: this.text('PAYEE_ROW_ADD_NOTE'), displayNote: false } : undefined;
  }

  private notesOf({ worker }: PayrollPayee) {
    return this.notes.lookupWorkerNotes(this.state.key.clientId, worker?.partyID ?? '');
  }
  private text(key: Key, ...args: unknown[]) {
    return this.locale.text(key, args);
  }
}
