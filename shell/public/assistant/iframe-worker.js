// @ts-check
import { isOfPortal } from '../content/portal.js';

/** Pages that come from a device's own files have no origin of their own: such is the phone app's. */
const fromFiles = ['null', 'file://'];

/** Gives the page that holds this frame the answer to its silent sign-in, which stands in the frame's address. */
export class IFrameWorker {
  constructor(frame = window) {
    this.frame = frame;
    frame.addEventListener('message', (event) => void this.answer(event));
    frame.parent.postMessage('ready', '*');
  }

  /** @param {string} origin */
  validateOrigin(origin) {
    return fromFiles.includes(origin) ? !this.isInWebsite : isOfPortal(origin);
  }

  /** @param {unknown} _data */
  async processMessage(_data) {
    return { url: this.frame.location.href };
  }

  /** Any website can make itself a frame without an origin. The phone's browsers tell who is around us; one that doesn't is no phone's. */
  get isInWebsite() {
    const around = this.frame.location.ancestorOrigins;
    return (
      !around ||
      this.frame.origin === 'null' ||
      Array.from(around).some((origin) => origin.startsWith('http'))
    );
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
