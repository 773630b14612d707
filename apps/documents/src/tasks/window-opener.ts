import { observed } from '@vandrel/framework/observed';
import { openOutside } from '@vandrel/framework/open-outside';

/**
 * Opens windows without a click by the user. If the browser blocks one, the user can open it with a
 * button.
 */
export class WindowOpener {
  blockedUrl: string | undefined = undefined;

  /**
   * `loadAddress` returns the current address at the time of the click, as an address may only be
   * valid for a short time.
   */
  constructor(private readonly loadAddress: () => Promise<string>) {
    observed(this);
  }

  async openUrl(url: string): Promise<void> {
    try {
      await openOutside(url);
    } catch (error) {
      if ((error as Error).name !== 'WindowBlockedError') throw error;
      this.blockedUrl = url;
    }
  }
  openBlockedUrl(): Promise<unknown> {
    return openOutside(this.loadAddress());
  }
}
