import { companyProfile } from '@vandrel/company/profile';
import { UserCancellationError } from '@vandrel/framework/errors';
import { KnownRecord } from '@vandrel/framework/known-record';
import { agreedTo } from '@vandrel/framework/notifications';
import type { SetupPartToSave } from './setup-multi-part-save';

const askToChange = () =>
  agreedTo({
    header: 'setup.cleanUp.header',
    text: 'setup.cleanUp.text',
    yes: 'setup.cleanUp.change',
    isDestructive: true,
  });

/**
 * Documents are made from a new client's entries. A user who changes these entries later has to
 * agree once that the documents are deleted.
 */
export class DocumentCleanUp {
  /**
   * Outdated if entries were changed after the user agreed, and the documents still exist. Undefined
   * until the user agrees.
   */
  private documents: KnownRecord<'upToDate' | 'outdated'> | undefined = undefined;
  /** Has to be the last part that a step saves. */
  readonly part: SetupPartToSave = {
    text: 'setup.part.documents',
    isStored: () => this.documents?.has('upToDate') ?? true,
    store: async () => {
      await companyProfile.cleanUp({ caid: this.caid });
      this.documents = new KnownRecord('upToDate');
    },
  };

  constructor(private readonly caid: string) {}

  /** Call this before the change. It rejects if the user wants to keep the documents. */
  async requireConsent(): Promise<void> {
    if (this.documents) return;
    const { isNeeded } = await companyProfile.needsCleanUp({ caid: this.caid });
    if (!isNeeded) return;
    const isConfirmed = await askToChange();
    if (!isConfirmed) throw new UserCancellationError('The documents stay.');
    this.documents = new KnownRecord('upToDate');
  }

  /** Wraps a request that changes data used in the documents. */
  runChange<T>(change: Promise<T>): Promise<T> {
    return this.documents ? this.documents.send('outdated', () => change) : change;
  }
}
