import type { WorkerNote } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { compact } from 'es-toolkit';
import { observable, runInAction } from 'mobx';
import type { PayrollPayee } from '../model/payroll-payee';

export class WorkerNotesService {
  static readonly registeredName = 'workerNotesService';
  private readonly notes = observable.map<string, readonly WorkerNote[]>([], { deep: false });

  async loadWorkerNotes(clientId: string, payees: readonly PayrollPayee[]): Promise<void> {
    const partyIds = compact(payees.map((payee) => payee.worker?.partyID));
    const notesByParty = (await payrollService.workerNotes({ clientId }, { partyIds })) ?? {};
    runInAction(() => {
      for (const id of partyIds) this.notes.set(keyOf(clientId, id), notesByParty[id] ?? []);
    });
  }

  /** Returns undefined until the notes are loaded. */
  lookupWorkerNotes(clientId: string, partyId: string): readonly WorkerNote[] | undefined {
    return this.notes.get(keyOf(clientId, partyId));
  }

  /** Stores a person's latest notes. Called when a change is announced. */
  updateNote({
    clientId,
    partyId,
    notes,
  }: {
    clientId: string;
    partyId: string;
    notes: readonly WorkerNote[];
  }): void {
    this.notes.set(keyOf(clientId, partyId), notes);
  }
}

const keyOf = (clientId: string, partyId: string) => JSON.stringify([clientId, partyId]);
