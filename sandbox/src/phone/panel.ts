import { phoneAccounts } from './accounts.ts';
import type { PhoneSetup } from './controls.ts';
import { Device } from './device.ts';
import { PhoneScreen } from './screen.ts';

const find = <E extends HTMLElement>(selector: string) => document.querySelector<E>(selector)!;
const showLines = (id: string, lines: readonly string[]) => {
  find(`#${id}`).textContent = lines.join('\n') || '–';
};

interface PhoneOptions extends Partial<PhoneSetup> {
  link?: string;
  query?: string;
}
const options = new URLSearchParams(location.search).get('setup') ?? '{}';
const { link, query = '', ...setup }: PhoneOptions = JSON.parse(options);
/**
 * The phone's state is stored in the browser's history, so that it survives a reload. The app
 * shares the other storage of this page, and would see it there.
 */
const savedState: { setup?: PhoneSetup; stored?: Record<string, string> } = history.state ?? {};

const root = find('#phone');
const defaultSetup: PhoneSetup = {
  system: 'ios',
  biometrics: 'TOUCH',
  missing: [],
  isNew: false,
  hasNoReader: false,
  hasNoCamera: false,
};
const phone = new Device(
  { ...defaultSetup, ...setup, ...savedState.setup },
  root,
  new PhoneScreen(root),
  query,
  show,
);
phone.storedData = savedState.stored ?? {};
Object.assign(globalThis, { phone });

const form = find<HTMLFormElement>('#setup');
const field = (name: string) => form.elements.namedItem(name) as HTMLInputElement;
const checkboxes = ['isNew', 'hasNoReader', 'hasNoCamera'] as const;

function show() {
  const { setup: currentSetup, storedData } = phone;
  const { system, biometrics, missing } = currentSetup;
  history.replaceState({ setup: currentSetup, stored: storedData }, '');
  field('system').value = system;
  field('biometrics').value = biometrics;
  for (const name of checkboxes) field(name).checked = currentSetup[name];
  if (document.activeElement !== field('missing')) field('missing').value = missing.join(', ');
  root.classList.toggle('away', phone.isAway);
  find<HTMLButtonElement>('[data-do=leave]').disabled = phone.isAway;
  find<HTMLButtonElement>('[data-do=comeBack]').disabled = !phone.isAway;
  find<HTMLButtonElement>('[data-do=pressBackKey]').disabled = system === 'ios';
  showLines('stored', Object.keys(storedData));
  showLines(
    'opened',
    phone.openedAddresses.map(({ by, name, address }) => `${by}: ${name ?? address}`),
  );
  showLines('calls', phone.calls.slice(-12));
}

form.addEventListener('change', ({ target }) => {
  const { name } = target as HTMLInputElement;
  const missing = field('missing')
    .value.split(',')
    .map((one) => one.trim())
    .filter(Boolean);
  phone.change({
    system: field('system').value as PhoneSetup['system'],
    biometrics: field('biometrics').value as PhoneSetup['biometrics'],
    missing,
    ...Object.fromEntries(checkboxes.map((box) => [box, field(box).checked])),
  });
  // Another phone or app needs a restart.
  if (name === 'system' || name === 'missing') phone.restart();
});
for (const button of document.querySelectorAll<HTMLButtonElement>('button[data-do]')) {
  button.addEventListener('click', () => phone[button.dataset['do'] as 'leave']());
}
for (const actionForm of document.querySelectorAll<HTMLFormElement>('form[data-do]')) {
  actionForm.addEventListener('submit', (event) => {
    event.preventDefault();
    const input = actionForm.elements.namedItem('value') as HTMLInputElement;
    try {
      const value = 'json' in input.dataset ? JSON.parse(input.value) : input.value;
      phone[actionForm.dataset['do'] as 'push'](value);
      input.setCustomValidity('');
    } catch (error) {
      input.setCustomValidity(String(error));
      input.reportValidity();
    }
  });
}
find<HTMLFormElement>('#password').addEventListener('submit', (event) => {
  event.preventDefault();
  const body = JSON.stringify(Object.fromEntries(new FormData(event.target as HTMLFormElement)));
  void fetch('/sandbox/password', { method: 'POST', body });
});
find('#readCode').addEventListener('click', async () => {
  const answer = await fetch('/sandbox/outbox');
  const messages: { text?: string }[] = await answer.json();
  const text = messages.at(-1)?.text;
  showLines('code', text === undefined ? [] : [text]);
});
for (const { username, about } of phoneAccounts) {
  const term = document.createElement('dt');
  const description = document.createElement('dd');
  term.textContent = username;
  description.textContent = about;
  find('#accounts').append(term, description);
}

phone.restart(link);
