import { onEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { observed } from '@vandrel/framework/observed';
import { PayrollApplicationConstants } from '../constants';
import { WorkerNotesService } from '../services/worker-notes-service';
import { PayrollState } from '../state/payroll-state';

const { NOTE_UPDATED_TOPIC } = PayrollApplicationConstants;
const logger = Logger.get('vandrel.app.payroll.GridViewRouterController');

/** Chooses the layout for pay entry, and loads the workers' notes that all layouts show. */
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

  /** The layout that the user has chosen. It can change while pay is being entered. */
  get gridLayout(): string {
    return this.state.gridLayout;
  }

  /**
   * Loads the latest notes. If that fails, pay can still be entered: the old markers stay, and the
   * next visit tries again.
   */
  private async loadWorkerNotes() {
    const { key, payeeList } = this.state;
    try {
      await this.notes.loadWorkerNotes(key.clientId, payeeList);
    } catch (error) {
      logger.warn('Notes failed: ', error);
    }
  }
}
