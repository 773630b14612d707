import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { observed } from '@vandrel/framework/observed';
import { PayrollApplicationConstants } from '../constants';
import { WorkerNotesService } from '../services/worker-notes-service';
import { PayrollState } from '../state/payroll-state';

const { NOTE_UPDATED_TOPIC } = PayrollApplicationConstants;
const logger = Logger.get('vandrel.app.payroll.GridViewRouterController');

/** Which layout pay is entered in, and what all of them show beside it: the notes about workers. */
export class GridViewRouterController {
  constructor(
    private readonly state = inject(PayrollState),
    private readonly notes = inject(WorkerNotesService),
  ) {
    observed(this);
  }

  connect() {
    void this.loadWorkerNotes();
    return inject(EventingService).subscribe(NOTE_UPDATED_TOPIC, (event) => this.notes.updateNote(event));
  }

  /** Follows the user's preference, also while pay is being entered. */
  get gridLayout(): string {
    return this.state.gridLayout;
  }

  /** Pay can be entered without them: the markers stay empty, and the next visit asks again. */
  private async loadWorkerNotes() {
    const { clientId } = this.state.key;
    const unknown = this.state.payeeList.filter(({ worker }) => worker?.partyID && !this.notes.lookupWorkerNotes(clientId, worker.partyID));
    if (unknown.length === 0) return;
    try {
      await this.notes.loadWorkerNotes(clientId, unknown);
    } catch (error) {
      logger.warn('Notes failed: ', error);
    }
  }
}
