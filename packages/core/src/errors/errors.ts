/** The severity of an error that has no other one. */
export const ERROR = 'ERROR';
/** Severity of an unexpected error after which the application can't continue. */
export const FATAL = 'FATAL';
/**
 * Severity of an expected stop that isn't a problem, for example when the user stays on a page with
 * unsaved changes. It is never shown.
 */
export const IGNORE = 'NONE';

export type Severity = typeof ERROR | typeof FATAL | typeof IGNORE;
export type ErrorData = Record<string, unknown>;
export type CoreError = Error & { severity: Severity; count?: number; [field: string]: any };

/**
 * Creates an ordinary `Error` with a severity and any other data. Message, name and stack are
 * enumerable, so they are kept when the error is copied into an object.
 */
export function error(message?: string, data?: ErrorData): CoreError {
  const made = new Error(message);
  return put(made, {
    name: made.name,
    stack: made.stack,
    message: made.message,
    severity: ERROR,
    ...data,
  }) as CoreError;
}

export const fatal = (data?: ErrorData): ErrorData => ({ ...data, severity: FATAL });

export const ignore = (data?: ErrorData): ErrorData => ({ ...data, severity: IGNORE });

/** Returns a rejection handler that adds data to the error and throws it again. */
export function rethrow(data: ErrorData): (caught: unknown) => never {
  return (caught) => {
    throw typeof caught === 'object' && caught ? put(caught, data) : caught;
  };
}

/**
 * Adds data to an error. It also replaces read-only fields, which the browser's own errors have. A
 * frozen error isn't changed.
 */
function put<E extends object>(error: E, data: ErrorData): E {
  for (const [field, value] of Object.entries(data)) {
    Reflect.defineProperty(error, field, {
      value,
      enumerable: true,
      writable: true,
      configurable: true,
    });
  }
  return error;
}
