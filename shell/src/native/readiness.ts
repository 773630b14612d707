import { pageVariables } from '@vandrel/framework/page';

type Callback = () => void;

// Globals of the page, since the phone app's own scripts wait too.
const isReady = () => pageVariables.get<boolean>('jsonPathsReady') === true;
const waiting = () => pageVariables.get<Callback[]>('jsonPathsCallbacks') ?? [];

const usualWait = 10_000;

/** For code that needs the addresses of the services: runs at once if they are known, else as soon as they are, or after the wait. */
export function whenJsonPathsReady(callback: Callback, wait?: number): void {
  if (isReady()) {
    callback();
    return;
  }
  pageVariables.publish({ jsonPathsCallbacks: [...waiting(), callback] });
  const limit = wait || usualWait;
  setTimeout(() => {
    if (!waiting().includes(callback)) return;
    console.warn(`JSON paths not ready after ${limit}ms, proceeding anyway`);
    declareJsonPathsReady();
  }, limit);
}

export function declareJsonPathsReady(): void {
  pageVariables.publish({ jsonPathsReady: true });
  executeJsonPathsCallbacks();
}

export function executeJsonPathsCallbacks(): void {
  const callbacks = waiting();
  pageVariables.publish({ jsonPathsCallbacks: [] });
  for (const callback of callbacks) {
    try {
      callback();
    } catch (error) {
      console.error('Error executing jsonPaths callback:', error);
    }
  }
}
