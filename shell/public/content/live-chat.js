// @ts-check
/**
 * As far as they can be read.
 * @param {string} address
 */
function pairsOf(address) {
  /** @type {[name: string, value: string][]} */
  const pairs = [];
  const start = address.indexOf('?');
  if (start < 0) return pairs;
  for (const pair of address.slice(start + 1).split('&')) {
    const [name = '', ...value] = pair.split('=');
    try {
      pairs.push([decodeURIComponent(name), decodeURIComponent(value.join('='))]);
    } catch {
      break;
    }
  }
  return pairs;
}

/** What the portal has left for this page. */
function left() {
  try {
    const record = JSON.parse(localStorage.getItem('webChatData') ?? '{}');
    localStorage.removeItem('webChatData');
    return Object.entries(record).map(([name, value]) => [name, `${value}`]);
  } catch {
    return [];
  }
}

/** Hands the conversation over to the service that the deployment names, and to no other. */
function handOver() {
  const form = /** @type {HTMLFormElement} */ (document.getElementById('userForm'));
  const own = pairsOf(location.href);
  const service = new URL(
    own.findLast(([name]) => name === 'webChatUrl')?.[1] ?? '',
    location.origin,
  );
  // What the service's own address says wins.
  for (const [name = '', value = ''] of [...left(), ...own, ...pairsOf(service.href)]) {
    const field = document.getElementById(name);
    if (field instanceof HTMLInputElement) field.value = value;
  }
  const { liveChatAddress } = form.dataset;
  if (!liveChatAddress) return;
  const known = new URL(liveChatAddress, location.origin);
  if (service.origin !== known.origin || service.pathname !== known.pathname) return;
  form.action = service.href;
  form.submit();
}

// Nothing of the conversation stays on a device that others use, too.
addEventListener('beforeunload', () => localStorage.removeItem('webChatData'));
handOver();
