// @ts-check
import { isOfPortal } from '../content/portal.js';

/** The origins of pages that are stored on the device, such as those of the phone app. */
const fileOrigins = ['null', 'file://'];

/**
 * Sends the result of the silent sign-in to the page that contains this iframe. The result is part
 * of the iframe's URL.
 */
export class IFrameWorker {
  constructor(frame = window) {
    this.frame = frame;
    frame.addEventListener('message', (event) => void this.answer(event));
    frame.parent.postMessage('ready', '*');
  }

  /** @param {string} origin */
  validateOrigin(origin) {
    return fileOrigins.includes(origin) ? !this.isInWebsite : isOfPortal(origin);
  }

  /** @param {unknown} _data */
  async processMessage(_data) {
    return { url: this.frame.location.href };
  }

  /**
   * True if a website contains this iframe. Any website can create an iframe without an origin, so
   * the origin isn't enough. Phones report the outer pages in `ancestorOrigins`. A browser without
   * this list doesn't belong to the phone app.
   */
  get isInWebsite() {
    const outerOrigins = this.frame.location.ancestorOrigins;
    if (!outerOrigins || this.frame.origin === 'null') return true;
    return Array.from(outerOrigins).some((origin) => origin.startsWith('http'));
  }

  /** @param {MessageEvent} event */
  async answer({ data, origin, ports, source }) {
    const [port] = ports;
    if (!port || ports.length > 1 || source !== this.frame.parent) return;
    if (!this.validateOrigin(origin)) {
      port.postMessage({ error: 'access_denied' });
      return;
    }
    try {
      port.postMessage({ result: await this.processMessage(data) });
    } catch (error) {
      port.postMessage({ error });
    }
  }
}
