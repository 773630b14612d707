/** The hosts from which scripts may be loaded, as set by the build. */
declare const __SCRIPT_HOSTS__: readonly string[];

interface Window {
  trustedTypes?: {
    createPolicy(
      name: string,
      rules: {
        createHTML(markup: string, type: string, sink: string): string;
        createScriptURL(address: string): string;
      },
    ): unknown;
  };
}
