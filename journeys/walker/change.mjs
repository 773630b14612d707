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

/** Who reads this takes it that nothing has been done. */
const denials =
  /n’t (been )?(saved|sent|added|accepted)|\bnot (saved|sent|added|accepted)\b|^Nothing (has|was)\b/;

/** What an area’s changes are made with. Its presses wait for what they lead to. */
const handsOf = (walk, tab) => {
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
    ...{ random, user, company, number: companies[company].number },
    mark: walk.mark(),
    async to(application, more = '') {
      await leave(tab);
      await tab.goto(`/#?app=${application}&clients=${company}${more}`, { waitUntil: 'commit' });
      if (await isAnyVisible(button(tab, 'Leave without saving')))
        await button(tab, 'Leave without saving').last().click(clickOptions);
      await waitUntilIdle(tab, 10_000);
    },
    press: (name) => press(button(tab, name)),
    open: (role, name) => press(onlyVisible(tab.getByRole(role, { name }))),
    fill: (label, value) => field(label).fill(value, clickOptions),
    choose: (label, option) => field(label).selectOption(option, clickOptions),
    check: (label) => field(label).check(clickOptions),
    ask: (path, data, username = user) => services.ask(username, path, data),
    /** Not where somebody types it. */
    says: (text) => tab.getByText(text).and(tab.locator(':not(textarea)')),
    named: (name) => tab.getByRole('button', { name }),
    isThere: (name) => isAnyVisible(button(tab, name)),
    /** How often an answer has exactly this text. */
    count: async (text, path, data, username = user) =>
      JSON.stringify(await services.ask(username, path, data)).split(JSON.stringify(text)).length -
      1,
  };
};

/** Closes whatever lies over the page. */
async function leave(tab) {
  for (let left = 4; left > 0 && (await isAnyVisible(tab.getByRole('dialog'))); left -= 1) {
    const way = button(tab, /^(Leave without saving|Cancel|Close)$/).last();
    await way.click({ timeout: 1500 }).catch(() => tab.keyboard.press('Escape'));
  }
}

/** What is said that no one has heard yet, also where it is the same again. */
const hearNew = (tab) =>
  onlyVisible(tab.locator('[role=alert], .qel-alert, zrt-form-error')).evaluateAll((all) =>
    all.flatMap((one) => {
      const text = one.textContent.replace(/\s+/g, ' ').trim();
      if (text === one.heard) return [];
      one.heard = text;
      return text ? [text] : [];
    }),
  );

/** Presses, and listens: "done", or what is said instead. */
async function hear(walk, tab, send, done) {
  // What was said of an earlier one goes by itself.
  for (const until = Date.now() + 10_000; Date.now() < until && (await isAnyVisible(done)); )
    await pause(200);
  await hearNew(tab);
  await walk.press(tab, button(tab, send).last(), walk.random.chance(0.4));
  for (const until = Date.now() + 12_000; Date.now() < until; await pause(60)) {
    if (await isAnyVisible(done)) return 'done';
    // The page goes on by itself.
    if (await isAnyVisible(tab.locator('#username'))) await walk.signIn(tab);
    const said = await hearNew(tab);
    if (said.length > 0) return (await isAnyVisible(done)) ? 'done' : said.join(' | ');
  }
  return '';
}

const between = {
  'the session ends': ({ context }) => context.request.delete('/sandbox/sessions'),
  'back and stay': async (_, tab) => {
    await tab.goBack({ waitUntil: 'commit', ...clickOptions });
    await button(tab, 'Stay').last().click(clickOptions);
  },
  escape: (_, tab) => tab.keyboard.press('Escape'),
};

/**
 * Somebody makes one of the area’s changes, again when it didn’t work, and what they are told is
 * compared with what the service has. Until it is sent there is good weather: else they would
 * hardly ever come so far.
 */
export async function makeChange(walk, tab) {
  const { area, random, services } = walk;
  const name = random.pick(Object.keys(area.changes));
  walk.note(`change: ${name}`);
  const { badness } = services;
  services.badness = badness / 10;
  const hands = handsOf(walk, tab);
  walk.totals.changes[name] ??= { cameThrough: 0, gotStuck: 0 };
  const tries = walk.totals.changes[name];
  const made = await area.changes[name](hands).catch((error) => {
    tries.gotStuck += 1;
    throw error;
  });
  if (!made) return wander(walk, tab);
  tries.cameThrough += 1;
  const { send, done, held } = made;
  if (random.chance(0.25)) {
    const what = random.pick(Object.keys(between));
    walk.note(`  * ${what}`);
    await between[what](walk, tab).catch((error) => walk.note(`  ${firstLine(error)}`));
  }
  services.badness = badness;

  let told = '';
  for (
    let left = 1 + random.upTo(3);
    left > 0 && told !== 'done' && (await isAnyVisible(button(tab, send)));
    left -= 1
  ) {
    told = await hear(walk, tab, send, done);
    walk.note(`  ${hands.mark}: “${told.slice(0, 200)}”`);
  }
  walk.totals[told === 'done' ? 'told' : 'toldOtherwise'] += 1;
  const compare = async (isEnd) => {
    const times = await held();
    walk.note(`  ${name} ${hands.mark}: held ${times}`);
    if (times > 1) walk.fault('there twice', `${name} ${hands.mark}`);
    if (isEnd) return;
    if (told === 'done' && times < 1)
      walk.fault('told that it is done, but it is not', `${name} ${hands.mark}`);
    if (denials.test(told) && times > 0)
      walk.fault('told that it is not done, but it is', `${name} ${hands.mark}: “${told}”`);
  };
  await compare();
  walk.comparisons.push(() => compare(true));
}
