import { pageVariables } from '@vandrel/framework/page';

type Callback = () => void;

// These are global variables, because the phone app's own scripts wait for them, too.
const isReady = () => pageVariables.get<boolean>('jsonPathsReady') === true;
const waitingCallbacks = () => pageVariables.get<Callback[]>('jsonPathsCallbacks') ?? [];

const defaultWait = 10_000;

/** Runs the callback when the addresses of the services are known, or when `wait` has passed. */
export function whenJsonPathsReady(callback: Callback, wait?: number): void {
  if (isReady()) {
    callback();
    return;
  }
  pageVariables.publish({ jsonPathsCallbacks: [...waitingCallbacks(), callback] });
  const limit = wait || defaultWait;
  setTimeout(() => {
    if (!waitingCallbacks().includes(callback)) return;
    console.warn(`JSON paths not ready after ${limit}ms, proceeding anyway`);
    declareJsonPathsReady();
  }, limit);
}

export function declareJsonPathsReady(): void {
  pageVariables.publish({ jsonPathsReady: true });
  executeJsonPathsCallbacks();
}

export function executeJsonPathsCallbacks(): void {
  const callbacks = waitingCallbacks();
  pageVariables.publish({ jsonPathsCallbacks: [] });
  for (const callback of callbacks) {
    try {
      callback();
    } catch (error) {
      console.error('Error executing jsonPaths callback:', error);
    }
  }
}
