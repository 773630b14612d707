import { DataError } from '@vandrel/framework/errors';

/** Of an outside service. A try that fails can be made again. */
export function fetchScript(address: string, id = address): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = Object.assign(document.createElement('script'), { id, async: true });
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      reject(new DataError(`The script at ${address} didn’t load.`));
    };
    // Refused where its host is not admitted.
    script.src = address;
    document.head.append(script);
  });
}
