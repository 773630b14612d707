import { UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { DirtyPromptMessage, VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import type { Key } from './texts/en';

const activity = ['mousemove', 'keydown', 'wheel', 'mousedown', 'touchstart'];

/**
 * What somebody may have typed in the frames of the classic application, and not saved there. Into a page of another host nobody
 * can look: who has been in it is asked.
 */
export class ClassicLeaveGuard {
  private readonly touched = new Set<HTMLIFrameElement>();
  private readonly frames = new Set<HTMLIFrameElement>();

  connect() {
    // Browsers name the frame only after the page has lost the focus to it.
    const notice = () => setTimeout(this.look);
    window.addEventListener('blur', notice);
    const isDirty = () => {
      this.look();
      return this.touched.size > 0;
    };
    return [
      () => window.removeEventListener('blur', notice),
      inject(FormManager).registerGuard('classic time', { isDirty, prompt: askToLeave }),
    ];
  }

  watch(frame: HTMLIFrameElement): () => void {
    this.frames.add(frame);
    const attend = () => {
      const page = frame.contentDocument;
      if (!page) return;
      // Another page has come: what was in the last one is saved, or gone.
      this.touched.delete(frame);
      page.addEventListener('input', () => this.touched.add(frame));
      // The page around it would take whoever works in there for absent, and sign them out.
      for (const type of activity)
        page.addEventListener(type, () => frame.dispatchEvent(new Event('mousewheel', { bubbles: true })), { passive: true });
    };
    frame.addEventListener('load', attend);
    return () => {
      frame.removeEventListener('load', attend);
      this.frames.delete(frame);
      this.touched.delete(frame);
    };
  }

  private readonly look = () => {
    const inside = [...this.frames].find((frame) => frame === document.activeElement && !frame.contentDocument);
    if (inside) this.touched.add(inside);
  };
}

async function askToLeave() {
  const header: Key = 'vandrel.app.time.admin.classic.unsaved.header';
  const message = new VandrelMessage(undefined, 'vandrel.app.time.admin.classic.unsaved.text' satisfies Key, 'WARNING', [], header);
  const { value } = await inject(INotificationService).displayDirtyMessage({ message });
  if (value !== DirtyPromptMessage.LEAVE) throw new UserCancellationError('The user stays in the classic application.');
}
