import { onEvent } from '@vandrel/framework/eventing';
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
  private readonly state = inject(PayrollState);
  private readonly notes = inject(WorkerNotesService);

  constructor() {
    observed(this);
  }

  connect() {
    void this.loadWorkerNotes();
    return onEvent(NOTE_UPDATED_TOPIC, (change) => this.notes.updateNote(change));
  }

  /** Follows the user's preference, also while pay is being entered. */
  get gridLayout(): string {
    return this.state.gridLayout;
  }

  /** As colleagues have left them by now. Pay can be entered without: the markers stay as they were, and the next visit asks again. */
  private async loadWorkerNotes() {
    const { key, payeeList } = this.state;
    try {
      await this.notes.loadWorkerNotes(key.clientId, payeeList);
    } catch (error) {
      logger.warn('Notes failed: ', error);
    }
  }
}
