import { UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { DirtyPromptMessage, VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import type { Key } from './texts/en';

const activity = ['mousemove', 'keydown', 'wheel', 'mousedown', 'touchstart'];

/**
 * Asks before the user leaves the classic application with unsaved changes. The portal can't look
 * into frames from another host. There, it asks as soon as the user has clicked into the frame.
 */
export class ClassicLeaveGuard {
  private readonly touched = new Set<HTMLIFrameElement>();
  private readonly frames = new Set<HTMLIFrameElement>();

  connect() {
    // The browser sets `document.activeElement` only after the blur event.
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
      // The frame has loaded another page, so the changes on the last page are saved or lost.
      this.touched.delete(frame);
      page.addEventListener('input', () => this.touched.add(frame));
      // The portal signs users out when they are inactive, and doesn't see what they do within a
      // frame. These events show it that they are active.
      for (const type of activity)
        page.addEventListener(
          type,
          () => frame.dispatchEvent(new Event('mousewheel', { bubbles: true })),
          { passive: true },
        );
    };
    frame.addEventListener('load', attend);
    return () => {
      frame.removeEventListener('load', attend);
      this.frames.delete(frame);
      this.touched.delete(frame);
    };
  }

  private readonly look = () => {
    const inside = [...this.frames].find(
      (frame) => frame === document.activeElement && !frame.contentDocument,
    );
    if (inside) this.touched.add(inside);
  };
}

async function askToLeave() {
  const header: Key = 'vandrel.app.time.admin.classic.unsaved.header';
  const message = new VandrelMessage(
    undefined,
    'vandrel.app.time.admin.classic.unsaved.text' satisfies Key,
    'WARNING',
    [],
    header,
  );
  const { value } = await inject(INotificationService).displayDirtyMessage({ message });
  if (value !== DirtyPromptMessage.LEAVE)
    throw new UserCancellationError('The user stays in the classic application.');
}
