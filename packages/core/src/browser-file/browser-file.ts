/** In the phone app a plugin has put a class of its own into the place of `File`; the page has kept the browser’s under this name. */
const BrowserFile = () => (globalThis as { HTML5File?: typeof File }).HTML5File ?? File;

export const newFile = (...given: ConstructorParameters<typeof File>): File => new (BrowserFile())(...given);

export const isFile = (value: unknown): value is File => value instanceof BrowserFile();
