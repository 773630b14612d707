import { DataError } from '@vandrel/framework/errors';

/** Loads the script of an outside service. After a failure, it can be called again. */
export function fetchScript(address: string, id = address): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = Object.assign(document.createElement('script'), { id, async: true });
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      reject(new DataError(`The script at ${address} didn’t load.`));
    };
    // The browser refuses the script if its host isn't allowed.
    script.src = address;
    document.head.append(script);
  });
}
