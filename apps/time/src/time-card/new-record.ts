import { isRefusal } from '@vandrel/framework/sent-once';

/** Entered once, it is there once: where an answer gets lost on its way, what is there tells whether it has arrived. */
export class NewRecord {
  private isInDoubt = false;

  async send(send: () => Promise<unknown>, isThere: () => Promise<boolean>): Promise<void> {
    if (this.isInDoubt && (await isThere())) return;
    try {
      await send();
    } catch (error) {
      if (isRefusal(error)) throw error;
      this.isInDoubt = true;
      if (!(await isThere().catch(() => false))) throw error;
    }
  }
}
