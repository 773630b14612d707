/**
 * In the phone app, a native plugin replaces `File` with its own class. The page keeps the
 * browser's class as `HTML5File`.
 */
const BrowserFile = () => (globalThis as { HTML5File?: typeof File }).HTML5File ?? File;

export const newFile = (...given: ConstructorParameters<typeof File>): File =>
  new (BrowserFile())(...given);

export const isFile = (value: unknown): value is File => value instanceof BrowserFile();
