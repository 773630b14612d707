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

/** Documents are made from what a new client has told. Whoever changes that later agrees to throw them away, once. */
export class DocumentCleanUp {
  /** Whether anything has been changed since somebody has agreed, and the documents are still there. */
  private changed: KnownRecord<boolean> | undefined = undefined;
  /** The last one of a step. */
  readonly part: SetupPartToSave = {
    text: 'setup.part.documents',
    isStored: () => this.changed?.has(false) ?? true,
    store: async () => {
      await companyProfile.cleanUp({ caid: this.caid });
      this.changed = new KnownRecord(false);
    },
  };

  constructor(private readonly caid: string) {}

  /** Before the change. Rejects when somebody would rather keep them. */
  async requireConsent(): Promise<void> {
    if (this.changed) return;
    const { isNeeded } = await companyProfile.needsCleanUp({ caid: this.caid });
    if (!isNeeded) return;
    if (!(await askToChange())) throw new UserCancellationError('The documents stay.');
    this.changed = new KnownRecord(false);
  }

  /** Around a change that they were made from. */
  runChange<T>(change: Promise<T>): Promise<T> {
    return this.changed ? this.changed.send(true, () => change) : change;
  }
}
