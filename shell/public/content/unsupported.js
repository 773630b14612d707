// This script must run in old browsers, so it uses no modules, arrow functions or template strings.

/** Returns the first value of a parameter in the page's URL. */
function getQP(name) {
  const pairs = location.search.slice(1).split('&');
  for (let index = 0; index < pairs.length; index += 1) {
    const parts = pairs[index].split('=');
    if (decode(parts[0]) === name) return decode(parts.slice(1).join('='));
  }
  return undefined;
}

function decode(text) {
  try {
    return decodeURIComponent(text.replace(/\+/g, ' '));
  } catch (_error) {
    return text;
  }
}

function show(id) {
  document.getElementById(id).style.display = 'inline-block';
}

function updateForSpecificDevice() {
  const system = getQP('osFamily') || '';
  const name = getQP('browserName');
  const version = getQP('browserVersion');
  let browser = 'a browser';
  if (name) browser = Number(version) ? name.concat(' ', version) : 'a version of '.concat(name);
  document.getElementById('current-browser').textContent = browser;

  if (system.indexOf('WIN') >= 0) show('edge-badge');
  else if (system.indexOf('MAC') >= 0) show('safari-badge');
  if (['ANDROID', 'IOS', 'iOS', 'IPADOS'].indexOf(system) >= 0)
    document.body.className += ' tablet-phone-browser';
}

/** Counts the visit, if the deployment has set an address for it. */
function reportVisit() {
  const counter = document.body.getAttribute('data-analytics-address');
  if (counter) new Image().src = counter.concat(location.search);
}

updateForSpecificDevice();
reportVisit();
