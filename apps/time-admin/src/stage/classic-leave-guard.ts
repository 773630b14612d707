import { UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { DirtyPromptMessage, VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import type { Key } from './texts/en';

const activityEvents = ['mousemove', 'keydown', 'wheel', 'mousedown', 'touchstart'];

/**
 * Asks before the user leaves the classic application with unsaved changes. The portal can't look
 * into frames from another host. There, it asks as soon as the user has clicked into the frame.
 */
export class ClassicLeaveGuard {
  private readonly frames = new Set<HTMLIFrameElement>();
  /** The frames that may have unsaved changes. */
  private readonly dirtyFrames = new Set<HTMLIFrameElement>();

  connect() {
    // The browser sets `document.activeElement` only after the blur event.
    const onBlur = () => setTimeout(this.noteFocusedFrame);
    window.addEventListener('blur', onBlur);
    const isDirty = () => {
      this.noteFocusedFrame();
      return this.dirtyFrames.size > 0;
    };
    return [
      () => window.removeEventListener('blur', onBlur),
      inject(FormManager).registerGuard('classic time', { isDirty, prompt: askToLeave }),
    ];
  }

  watch(frame: HTMLIFrameElement): () => void {
    this.frames.add(frame);
    const watchPage = () => {
      const page = frame.contentDocument;
      if (!page) return;
      // The frame has loaded another page, so the changes on the last page are saved or lost.
      this.dirtyFrames.delete(frame);
      page.addEventListener('input', () => this.dirtyFrames.add(frame));
      // The portal signs users out when they are inactive, and doesn't see what they do within a
      // frame. These events show it that they are active.
      const showActivity = () => frame.dispatchEvent(new Event('mousewheel', { bubbles: true }));
      for (const type of activityEvents)
        page.addEventListener(type, showActivity, { passive: true });
    };
    frame.addEventListener('load', watchPage);
    return () => {
      frame.removeEventListener('load', watchPage);
      this.frames.delete(frame);
      this.dirtyFrames.delete(frame);
    };
  }

  /** Notes that the user has clicked into a frame from another host. */
  private readonly noteFocusedFrame = () => {
    for (const frame of this.frames) {
      const isFromOtherHost = !frame.contentDocument;
      if (isFromOtherHost && frame === document.activeElement) this.dirtyFrames.add(frame);
    }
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
