import { phoneAccounts } from './accounts.ts';
import type { PhoneSetup } from './controls.ts';
import { Device } from './device.ts';
import { PhoneScreen } from './screen.ts';

const find = <E extends HTMLElement>(selector: string) => document.querySelector<E>(selector)!;
const write = (id: string, lines: readonly string[]) => {
  find(`#${id}`).textContent = lines.join('\n') || '–';
};

interface Start extends Partial<PhoneSetup> {
  link?: string;
  query?: string;
}
const {
  link,
  query = '',
  ...setup
}: Start = JSON.parse(new URLSearchParams(location.search).get('setup') ?? '{}');
/**
 * The phone's state is stored in the browser's history, so that it survives a reload. The app
 * shares the other storage of this page, and would see it there.
 */
const kept: { setup?: PhoneSetup; stored?: Record<string, string> } = history.state ?? {};

const root = find('#phone');
const usual: PhoneSetup = {
  system: 'ios',
  biometrics: 'TOUCH',
  missing: [],
  isNew: false,
  hasNoReader: false,
  hasNoCamera: false,
};
const phone = new Device(
  { ...usual, ...setup, ...kept.setup },
  root,
  new PhoneScreen(root),
  query,
  show,
);
phone.stored = kept.stored ?? {};
Object.assign(globalThis, { phone });

const form = find<HTMLFormElement>('#setup');
const field = (name: string) => form.elements.namedItem(name) as HTMLInputElement;
const boxes = ['isNew', 'hasNoReader', 'hasNoCamera'] as const;

function show() {
  const { setup: now, stored } = phone;
  history.replaceState({ setup: now, stored }, '');
  for (const name of ['system', 'biometrics'] as const) field(name).value = now[name];
  for (const name of boxes) field(name).checked = now[name];
  if (document.activeElement !== field('missing')) field('missing').value = now.missing.join(', ');
  root.classList.toggle('away', phone.isAway);
  find<HTMLButtonElement>('[data-do=leave]').disabled = phone.isAway;
  find<HTMLButtonElement>('[data-do=comeBack]').disabled = !phone.isAway;
  find<HTMLButtonElement>('[data-do=pressBackKey]').disabled = now.system === 'ios';
  write('stored', Object.keys(stored));
  write(
    'opened',
    phone.opened.map(({ by, name, address }) => `${by}: ${name ?? address}`),
  );
  write('calls', phone.calls.slice(-12));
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
    ...Object.fromEntries(boxes.map((box) => [box, field(box).checked])),
  });
  // Another phone or app needs a restart.
  if (name === 'system' || name === 'missing') phone.restart();
});
for (const button of document.querySelectorAll<HTMLButtonElement>('button[data-do]')) {
  button.addEventListener('click', () => phone[button.dataset['do'] as 'leave']());
}
for (const one of document.querySelectorAll<HTMLFormElement>('form[data-do]')) {
  one.addEventListener('submit', (event) => {
    event.preventDefault();
    const input = one.elements.namedItem('value') as HTMLInputElement;
    try {
      phone[one.dataset['do'] as 'push'](
        'json' in input.dataset ? JSON.parse(input.value) : input.value,
      );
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
  const sent: { text?: string }[] = await (await fetch('/sandbox/outbox')).json();
  write(
    'code',
    sent.slice(-1).flatMap(({ text = [] }) => text),
  );
});
for (const { username, about } of phoneAccounts) {
  const name = document.createElement('dt');
  const what = document.createElement('dd');
  [name.textContent, what.textContent] = [username, about];
  find('#accounts').append(name, what);
}

phone.restart(link);
