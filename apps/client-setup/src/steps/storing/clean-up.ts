import { companyProfile } from '@vandrel/company/profile';
import { UserCancellationError } from '@vandrel/framework/errors';
import { agreedTo } from '@vandrel/framework/notifications';
import { isRefusal } from '@vandrel/framework/sent-once';
import type { Part } from './parts';
import type { Key } from './texts/en';

const askToChange = () =>
  agreedTo({
    header: 'setup.cleanUp.header' satisfies Key,
    text: 'setup.cleanUp.text' satisfies Key,
    yes: 'setup.cleanUp.change' satisfies Key,
    isDestructive: true,
  });

/** Documents are made from what a new client has told. Whoever changes that later agrees to throw them away, once. */
export class CleanUp {
  private isAgreed = false;
  /** Something has been changed, and the documents are still there. */
  private isOwed = false;
  /** The last one of a step. */
  readonly part: Part = {
    text: 'setup.part.documents',
    isStored: () => !this.isOwed,
    store: async () => {
      await companyProfile.cleanUp({ caid: this.caid });
      this.isOwed = false;
    },
  };

  constructor(private readonly caid: string) {}

  /** Before the change. Rejects when somebody would rather keep them. */
  async ask(): Promise<void> {
    if (this.isAgreed) return;
    const { isNeeded } = await companyProfile.mustCleanUp({ caid: this.caid });
    if (!isNeeded) return;
    if (!(await askToChange())) throw new UserCancellationError('The documents stay.');
    this.isAgreed = true;
  }

  /** Around a change that they were made from. */
  async after<T>(change: Promise<T>): Promise<T> {
    try {
      const answer = await change;
      this.isOwed = this.isAgreed;
      return answer;
    } catch (error) {
      if (!isRefusal(error)) this.isOwed = this.isAgreed;
      throw error;
    }
  }
}
