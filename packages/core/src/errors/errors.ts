/**
 * One way to make an error: an ordinary `Error` that carries a severity and any data.
 * Message, name and stack are enumerable, so a copy of the error into a record keeps them.
 */
export const ERROR = 'ERROR';
/** Unexpected, and nothing can go on. */
export const FATAL = 'FATAL';
/** An expected stop that is no fault, such as staying on a page with unsaved changes: never shown. */
export const IGNORE = 'NONE';

export type Severity = typeof ERROR | typeof FATAL | typeof IGNORE;
export type ErrorData = Record<string, unknown>;
export type CoreError = Error & { severity: Severity; count?: number; [field: string]: any };

export function error(message?: string, data?: ErrorData): CoreError {
  const made = new Error(message);
  return put(made, { name: made.name, stack: made.stack, message: made.message, severity: ERROR, ...data }) as CoreError;
}

/** Data for `error` or `rethrow` that raises the failure to `FATAL`. */
export const fatal = (data?: ErrorData): ErrorData => ({ ...data, severity: FATAL });

/** Data for `error` or `rethrow` that marks an expected stop. */
export const ignore = (data?: ErrorData): ErrorData => ({ ...data, severity: IGNORE });

/** A rejection handler that adds context to the error it is given and throws the same error on. */
export function rethrow(data: ErrorData): (caught: unknown) => never {
  return (caught) => {
    throw typeof caught === 'object' && caught ? put(caught, data) : caught;
  };
}

/** Also where an error has a field of that name that only reads, as those of the browser have. What is frozen stays as it is. */
function put<E extends object>(error: E, data: ErrorData): E {
  for (const [field, value] of Object.entries(data)) {
    Reflect.defineProperty(error, field, { value, enumerable: true, writable: true, configurable: true });
  }
  return error;
}
