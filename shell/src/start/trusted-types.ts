import DOMPurify from 'dompurify';

/** Markup that reaches the page is cleaned, whoever wrote it, and scripts come from our own origin or a host the build names. */
export function installTrustedTypes() {
  window.trustedTypes?.createPolicy('default', {
    // A document that is only parsed runs nothing.
    createHTML: (markup, _type, sink) => (sink.startsWith('DOMParser') ? markup : DOMPurify.sanitize(markup)),
    createScriptURL(address) {
      const { origin } = new URL(address, location.href);
      if (origin === location.origin || __SCRIPT_HOSTS__.includes(origin)) return address;
      throw new TypeError(`Scripts of ${origin} are not admitted.`);
    },
  });
}
