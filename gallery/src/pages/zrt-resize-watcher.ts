/*
 * Shows a box that can be resized by its corner, and writes the number carried by each resize
 * event.
 */
import '@vandrel/zarnet/resize-watcher';
import { html } from 'lit';
import type { Page } from '../page';

const report = ({ currentTarget, detail }: HTMLElementEventMap['zrtEventResizeWatcherResize']) => {
  // Searches only the watcher that the listener is bound to; a detail of 199.6 reads "200 pixels".
  (currentTarget as Element).querySelector('output')!.textContent = `${Math.round(detail)} pixels`;
};

export const page: Page = {
  states: {
    'Drag the corner to resize': () => html`
      <div class="zrt-container-content zrt-flex" style="resize: horizontal; overflow: auto; border: 1px solid var(--zrt-line)">
        <zrt-resize-watcher @zrtEventResizeWatcherResize=${report}><output></output></zrt-resize-watcher>
      </div>
    `,
  },
};
