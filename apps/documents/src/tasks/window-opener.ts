import { observed } from '@vandrel/framework/observed';
import { openOutside } from '@vandrel/framework/open-outside';

/** Opens windows that nobody has clicked for. What the browser blocks, the user opens by a click of their own. */
export class WindowOpener {
  blockedUrl: string | undefined = undefined;

  /** `anew`: the address by the time of the click, for one that holds only for a while. */
  constructor(private readonly anew: () => Promise<string>) {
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
    return openOutside(this.anew());
  }
}
