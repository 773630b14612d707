import DOMPurify from 'dompurify';

/**
 * Sanitizes all HTML that is added to the page. Scripts are only allowed from our own origin and
 * the hosts that the build defines.
 */
export function installTrustedTypes() {
  window.trustedTypes?.createPolicy('default', {
    // A document that is only parsed doesn't run scripts.
    createHTML: (markup, _type, sink) =>
      sink.startsWith('DOMParser') ? markup : DOMPurify.sanitize(markup),
    createScriptURL(address) {
      const { origin } = new URL(address, location.href);
      if (origin === location.origin || __SCRIPT_HOSTS__.includes(origin)) return address;
      throw new TypeError(`Scripts of ${origin} are not admitted.`);
    },
  });
}
