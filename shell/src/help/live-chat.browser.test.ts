import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const submit = vi.fn();
const address = location.href;

beforeEach(() => {
  submit.mockReset();
  vi.spyOn(HTMLFormElement.prototype, 'submit').mockImplementation(submit);
  document.body.insertAdjacentHTML(
    'beforeend',
    `<form id="userForm" data-live-chat-address="https://chat.example/entry"><input id="email"><input id="branch"></form>`,
  );
});
afterEach(() => {
  document.getElementById('userForm')?.remove();
  history.replaceState(null, '', address);
});

let count = 0;
/**
 * Runs the page's script with this query. Returns the values it has entered into the form, and the
 * URL it was posted to.
 */
async function handOver(query: string) {
  history.replaceState(null, '', `${location.pathname}${query}`);
  count += 1;
  await import(/* @vite-ignore */ `../../public/content/live-chat.js?${count}`);
  const form = document.getElementById('userForm') as HTMLFormElement;
  const values = [...form.querySelectorAll('input')].map(({ value }) => value);
  return [...values, submit.mock.calls.length > 0 && form.action];
}

const entry = encodeURIComponent('https://chat.example/entry');

test.each([
  [
    'the record goes to the service',
    `#?webChatUrl=${entry}&email=a%40b.example&other=1`,
    ['a@b.example', '', 'https://chat.example/entry'],
  ],
  [
    'what the service’s own address says wins',
    `?webChatUrl=${entry}%3Fbranch%3D7&branch=1`,
    ['', '7', 'https://chat.example/entry?branch=7'],
  ],
  [
    'what cannot be read ends the reading',
    `?webChatUrl=${entry}&email=a&branch=%E0&email=b`,
    ['a', '', 'https://chat.example/entry'],
  ],
  ['another path gets nothing', `?webChatUrl=${entry}%2Felsewhere&email=a`, ['a', '', false]],
  ['another host gets nothing', '?webChatUrl=https%3A%2F%2Fevil.example%2Fentry', ['', '', false]],
  ['no address, no post', '?email=a', ['a', '', false]],
])('Live chat passes data only to an allowed address: %s', async (_what, query, handedOver) => {
  expect(await handOver(query)).toEqual(handedOver);
});

test('Live chat data is removed from the device', async () => {
  localStorage.setItem('webChatData', JSON.stringify({ email: 'a@b.example', other: 1 }));
  expect(await handOver(`#?webChatUrl=${entry}`)).toEqual([
    'a@b.example',
    '',
    'https://chat.example/entry',
  ]);
  expect(localStorage.getItem('webChatData')).toBeNull();
  localStorage.setItem('webChatData', '{}');
  dispatchEvent(new Event('beforeunload'));
  expect(localStorage.getItem('webChatData')).toBeNull();
});
