import '@vandrel/zarnet/toast';
import { onBroadcast } from '../eventing/eventing';
import { inject } from '../injector/injector';
import { TranslationService } from '../locale/locale';

type Toast = HTMLElementTagNameMap['zrt-toast'];
/** What a step says and what it opens come together, in milliseconds. */
const oneStep = 1000;

/** Short notes that go away by themselves. */
export class ToastFactory {
  static readonly registeredName = 'ToastFactory';
  private readonly translation = inject(TranslationService);
  /** Those that may still show, and since when. */
  private shown: readonly { toast: Toast; since: number }[] = [];
  /** What comes late for a user who has left would tell the next one of their work. */
  private isOver = false;

  constructor() {
    onBroadcast('VANDREL_USER_LEFT', () => {
      this.isOver = true;
    });
  }

  /**
   * A text or its translation key. A text with arguments is filled in before: `textOf(key, count)`. Resolves when it
   * shows, not when it has gone, with what takes it away before its time. All toasts of the page stand in one place, whatever position is
   * asked for.
   */
  async showSimpleToast(text: string, _position?: string, ms?: number, testId?: string): Promise<() => void> {
    // Texts that cannot be read are no reason to hide that something has worked.
    const shown = await this.translation.translate(text).catch(() => text);
    if (this.isOver) return () => undefined;
    const toast = document.createElement('zrt-toast');
    if (ms !== undefined) toast.hideDelay = ms;
    if (testId) toast.dataset['testid'] = testId;
    await toast.show(shown);
    this.shown = [...this.shown.filter((one) => one.toast.open), { toast, since: performance.now() }];
    return () => void toast.hide();
  }

  /** For what opens under them: what was said of something else would seem to be about this. */
  hideEarlier(): void {
    for (const { toast, since } of this.shown) if (performance.now() - since > oneStep) void toast.hide();
  }
}

/** `void toast('tasks.saved')`, or awaited where something follows it. */
export const toast = (text: string, ms?: number, testId?: string) => inject(ToastFactory).showSimpleToast(text, undefined, ms, testId);
