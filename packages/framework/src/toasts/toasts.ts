import '@vandrel/zarnet/toast';
import { onBroadcast } from '../eventing/eventing';
import { inject } from '../injector/injector';
import { TranslationService } from '../locale/locale';

type Toast = HTMLElementTagNameMap['zrt-toast'];
/**
 * In milliseconds. A toast that is younger than this belongs to the same user action as the screen
 * that opens.
 */
const oneStep = 1000;

export class ToastFactory {
  static readonly registeredName = 'ToastFactory';
  private readonly translation = inject(TranslationService);
  /** The toasts that may still be visible, and when they appeared. */
  private visibleToasts: readonly { toast: Toast; since: number }[] = [];
  /**
   * True after the user has signed out. Late messages are then ignored, because the next user must
   * not read them.
   */
  private isOver = false;

  constructor() {
    onBroadcast('VANDREL_USER_LEFT', () => {
      this.isOver = true;
    });
  }

  /**
   * Shows a text key or a text. If the text has arguments, fill them in first: `textOf(key,
   * count)`. Resolves when the toast appears, with a function that hides it early. `_position` is
   * ignored, because all toasts of a page have the same place.
   */
  async showSimpleToast(
    text: string,
    _position?: string,
    ms?: number,
    testId?: string,
  ): Promise<() => void> {
    // If the translations can't be loaded, the message is still shown.
    const shown = await this.translation.translate(text).catch(() => text);
    if (this.isOver) return () => undefined;
    const toast = document.createElement('zrt-toast');
    if (ms !== undefined) toast.hideDelay = ms;
    if (testId) toast.dataset['testid'] = testId;
    await toast.show(shown);
    this.visibleToasts = [
      ...this.visibleToasts.filter((one) => one.toast.open),
      { toast, since: performance.now() },
    ];
    return () => void toast.hide();
  }

  /**
   * Hides older toasts when a screen opens below them. Otherwise they would seem to be about the
   * new screen.
   */
  hideEarlier(): void {
    for (const { toast, since } of this.visibleToasts)
      if (performance.now() - since > oneStep) void toast.hide();
  }
}

/**
 * Shows a toast: `void toast('tasks.saved')`. Use `await` only if the next step needs the toast to
 * be visible.
 */
export const toast = (text: string, ms?: number, testId?: string) =>
  inject(ToastFactory).showSimpleToast(text, undefined, ms, testId);
