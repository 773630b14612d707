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
 * Runs the page's script with this query. Returns the values that it has entered into the form, and
 * the URL that it was posted to.
 */
async function openChat(query: string) {
  history.replaceState(null, '', `${location.pathname}${query}`);
  count += 1;
  await import(/* @vite-ignore */ `../../public/content/live-chat.js?${count}`);
  const form = document.getElementById('userForm') as HTMLFormElement;
  const values = [...form.querySelectorAll('input')].map(({ value }) => value);
  const [email, branch] = values;
  return { email, branch, postedTo: submit.mock.calls.length > 0 ? form.action : undefined };
}

const entry = encodeURIComponent('https://chat.example/entry');

test.each([
  [
    'known fields are sent to the service',
    `#?webChatUrl=${entry}&email=a%40b.example&other=1`,
    { email: 'a@b.example', branch: '', postedTo: 'https://chat.example/entry' },
  ],
  [
    'values in the service’s own address take precedence',
    `?webChatUrl=${entry}%3Fbranch%3D7&branch=1`,
    { email: '', branch: '7', postedTo: 'https://chat.example/entry?branch=7' },
  ],
  [
    'values after an invalid one are ignored',
    `?webChatUrl=${entry}&email=a&branch=%E0&email=b`,
    { email: 'a', branch: '', postedTo: 'https://chat.example/entry' },
  ],
  [
    'another path gets nothing',
    `?webChatUrl=${entry}%2Felsewhere&email=a`,
    { email: 'a', branch: '', postedTo: undefined },
  ],
  [
    'another host gets nothing',
    '?webChatUrl=https%3A%2F%2Fevil.example%2Fentry',
    { email: '', branch: '', postedTo: undefined },
  ],
  [
    'without an address, nothing is sent',
    '?email=a',
    { email: 'a', branch: '', postedTo: undefined },
  ],
])('Live chat passes data only to an allowed address: %s', async (_what, query, result) => {
  expect(await openChat(query)).toEqual(result);
});

test('Live chat data is removed from the device', async () => {
  localStorage.setItem('webChatData', JSON.stringify({ email: 'a@b.example', other: 1 }));
  expect(await openChat(`#?webChatUrl=${entry}`)).toEqual({
    email: 'a@b.example',
    branch: '',
    postedTo: 'https://chat.example/entry',
  });
  expect(localStorage.getItem('webChatData')).toBeNull();
  localStorage.setItem('webChatData', '{}');
  dispatchEvent(new Event('beforeunload'));
  expect(localStorage.getItem('webChatData')).toBeNull();
});
