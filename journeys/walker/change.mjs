import { companies } from './companies.mjs';
import {
  button,
  clickOptions,
  firstLine,
  isAnyVisible,
  onlyVisible,
  pause,
  retryButtonName,
  waitUntilIdle,
} from './page.mjs';
import { wander } from './wander.mjs';

/** Messages from which users conclude that nothing was changed. */
const denials =
  /n’t (been )?(saved|sent|added|accepted)|\bnot (saved|sent|added|accepted)\b|^Nothing (has|was)\b/;

/** Returns the functions with which the areas fill in their forms. Clicks wait for their result. */
function createVisit(walk, tab) {
  const { random, services, user, company } = walk;
  const field = (label) => onlyVisible(tab.getByLabel(label)).last();
  const press = async (target) => {
    await target.last().click(clickOptions);
    await waitUntilIdle(tab);
    if (await isAnyVisible(button(tab, retryButtonName)))
      await button(tab, retryButtonName).first().click(clickOptions);
    await waitUntilIdle(tab);
  };
  return {
    random,
    user,
    company,
    clientNumber: companies[company].number,
    uniqueName: walk.createUniqueName(),
    async openApplication(application, otherParameters = '') {
      await closeDialogs(tab);
      const path = `/#?app=${application}&clients=${company}${otherParameters}`;
      await tab.goto(path, { waitUntil: 'commit' });
      if (await isAnyVisible(button(tab, 'Leave without saving')))
        await button(tab, 'Leave without saving').last().click(clickOptions);
      await waitUntilIdle(tab, 10_000);
    },
    pressButton: (name) => press(button(tab, name)),
    pressElement: (role, name) => press(onlyVisible(tab.getByRole(role, { name }))),
    fill: (label, value) => field(label).fill(value, clickOptions),
    choose: (label, option) => field(label).selectOption(option, clickOptions),
    check: (label) => field(label).check(clickOptions),
    askService: (path) => services.ask(user, path),
    /** Ignores the text in fields, as the user may just have typed it. */
    textOnPage: (text) => tab.getByText(text).and(tab.locator(':not(textarea)')),
    buttonNamed: (name) => tab.getByRole('button', { name }),
    hasButton: (name) => isAnyVisible(button(tab, name)),
    /** Counts how many values in the response of a service are this text. */
    async countInAnswer(text, path, { data, username = user } = {}) {
      const answer = await services.ask(username, path, data);
      return JSON.stringify(answer).split(JSON.stringify(text)).length - 1;
    },
  };
}

/** Closes the drawers and dialogs above the page. */
async function closeDialogs(tab) {
  for (let left = 4; left > 0 && (await isAnyVisible(tab.getByRole('dialog'))); left -= 1) {
    const closeButton = button(tab, /^(Leave without saving|Cancel|Close)$/).last();
    await closeButton.click({ timeout: 1500 }).catch(() => tab.keyboard.press('Escape'));
  }
}

/** Returns the messages that have appeared since the last call. */
const newMessages = (tab) =>
  onlyVisible(tab.locator('[role=alert], .qel-alert, zrt-form-error')).evaluateAll((elements) =>
    elements.flatMap((element) => {
      const text = element.textContent.replace(/\s+/g, ' ').trim();
      if (text === element.lastText) return [];
      element.lastText = text;
      return text ? [text] : [];
    }),
  );

/**
 * Sends the form. Returns "done" if the confirmation appears, or else the messages that appear
 * instead.
 */
async function sendForm(walk, tab, sendButton, confirmation) {
  // The confirmation of an earlier change disappears by itself.
  for (const end = Date.now() + 10_000; Date.now() < end && (await isAnyVisible(confirmation)); )
    await pause(200);
  await newMessages(tab);
  const isTwice = walk.random.chance(0.4);
  await walk.press(tab, button(tab, sendButton).last(), isTwice);
  for (const end = Date.now() + 12_000; Date.now() < end; await pause(60)) {
    if (await isAnyVisible(confirmation)) return 'done';
    // After the sign-in, the page sends the form again by itself.
    if (await isAnyVisible(tab.locator('#username'))) await walk.signIn(tab);
    const messages = await newMessages(tab);
    if (messages.length > 0)
      return (await isAnyVisible(confirmation)) ? 'done' : messages.join(' | ');
  }
  return '';
}

/** What may happen after the user has filled in a form, and before they send it. */
const interruptions = {
  'the session ends': ({ context }) => context.request.delete('/sandbox/sessions'),
  'back and stay': async (_, tab) => {
    await tab.goBack({ waitUntil: 'commit', ...clickOptions });
    await button(tab, 'Stay').last().click(clickOptions);
  },
  escape: (_, tab) => tab.keyboard.press('Escape'),
};

/**
 * Makes one of the area's changes, and sends it again if that fails. Then compares the messages with
 * what the service has stored. Services fail less often until the form is sent, as the user would
 * hardly ever get that far otherwise.
 */
export async function makeChange(walk, tab) {
  const { area, random, services } = walk;
  const name = random.pick(Object.keys(area.changes));
  walk.note(`change: ${name}`);
  const { failureRate } = services;
  services.failureRate = failureRate / 10;
  const visit = createVisit(walk, tab);
  walk.totals.changes[name] ??= { filledIn: 0, failed: 0 };
  const attempts = walk.totals.changes[name];
  const form = await area.changes[name](visit).catch((error) => {
    attempts.failed += 1;
    throw error;
  });
  if (!form) return wander(walk, tab);
  attempts.filledIn += 1;
  const { sendButton, confirmation, countStored } = form;
  if (random.chance(0.25)) {
    const interruption = random.pick(Object.keys(interruptions));
    walk.note(`  * ${interruption}`);
    await interruptions[interruption](walk, tab).catch((error) =>
      walk.note(`  ${firstLine(error)}`),
    );
  }
  services.failureRate = failureRate;

  const record = `${name} ${visit.uniqueName}`;
  let result = '';
  for (let left = 1 + random.upTo(3); left > 0 && result !== 'done'; left -= 1) {
    const canSend = await isAnyVisible(button(tab, sendButton));
    if (!canSend) break;
    result = await sendForm(walk, tab, sendButton, confirmation);
    walk.note(`  ${visit.uniqueName}: “${result.slice(0, 200)}”`);
  }
  walk.totals[result === 'done' ? 'confirmed' : 'notConfirmed'] += 1;

  const countAndCheckDuplicates = async () => {
    const count = await countStored();
    walk.note(`  ${record}: stored ${count} times`);
    if (count > 1) walk.fault('stored twice', record);
    return count;
  };
  const count = await countAndCheckDuplicates();
  if (result === 'done' && count < 1) walk.fault('confirmed, but not stored', record);
  if (denials.test(result) && count > 0)
    walk.fault('reported as failed, but stored', `${record}: “${result}”`);
  // A late request may still store it again.
  walk.comparisons.push(countAndCheckDuplicates);
}
