// @ts-check
/**
 * Returns the parameters of a URL, up to the first one that can't be decoded.
 * @param {string} address
 */
function parametersOf(address) {
  /** @type {[name: string, value: string][]} */
  const parameters = [];
  const start = address.indexOf('?');
  if (start < 0) return parameters;
  for (const pair of address.slice(start + 1).split('&')) {
    const [name = '', ...value] = pair.split('=');
    try {
      parameters.push([decodeURIComponent(name), decodeURIComponent(value.join('='))]);
    } catch {
      break;
    }
  }
  return parameters;
}

/** Returns the data that the portal has stored for this page, and deletes it. */
function takeStoredData() {
  try {
    const record = JSON.parse(localStorage.getItem('webChatData') ?? '{}');
    localStorage.removeItem('webChatData');
    return Object.entries(record).map(([name, value]) => [name, `${value}`]);
  } catch {
    return [];
  }
}

/** Sends the user's data to the chat service, but only to the address that the deployment allows. */
function openChat() {
  const form = /** @type {HTMLFormElement} */ (document.getElementById('userForm'));
  const pageParameters = parametersOf(location.href);
  const [, chatAddress = ''] = pageParameters.findLast(([name]) => name === 'webChatUrl') ?? [];
  const service = new URL(chatAddress, location.origin);
  // Later values replace earlier ones, so those in the service's URL take precedence.
  const values = [...takeStoredData(), ...pageParameters, ...parametersOf(service.href)];
  for (const [name = '', value = ''] of values) {
    const field = document.getElementById(name);
    if (field instanceof HTMLInputElement) field.value = value;
  }
  const { liveChatAddress } = form.dataset;
  if (!liveChatAddress) return;
  const allowed = new URL(liveChatAddress, location.origin);
  if (service.origin !== allowed.origin || service.pathname !== allowed.pathname) return;
  form.action = service.href;
  form.submit();
}

// Deletes the user's data, because other people may use the device.
addEventListener('beforeunload', () => localStorage.removeItem('webChatData'));
openChat();
