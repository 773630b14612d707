import { type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

const help = ({ page }: BenchVisit) => page.getByRole('complementary', { name: 'Help' });
const search = (visit: BenchVisit) => help(visit).getByLabel('Search help');
const toggleHelp = ({ page }: BenchVisit) =>
  page.getByRole('button', { name: 'Help', exact: true }).click();

async function open(visit: BenchVisit) {
  const isOpen = await help(visit).isVisible();
  if (!isOpen) await toggleHelp(visit);
  await search(visit).waitFor();
}
async function close(visit: BenchVisit) {
  const isOpen = await help(visit).isVisible();
  if (isOpen) await toggleHelp(visit);
  await help(visit).waitFor({ state: 'hidden' });
}
async function atHome(visit: BenchVisit) {
  await open(visit);
  const back = help(visit).getByRole('button', { name: 'Back', exact: true });
  if (await back.isVisible()) await back.click();
  await help(visit).getByRole('button', { name: 'Running payroll' }).waitFor();
}

const chat = ({ page }: BenchVisit) => page.getByRole('dialog', { name: 'Assistant' });
const messageCount = 500;

/** Opens the assistant with the longest conversation that the sandbox has. */
async function inChat(visit: BenchVisit) {
  const { page } = visit;
  const messages = chat(visit).locator('[data-messageid]');
  if (!(await chat(visit).isVisible()))
    await page.getByRole('button', { name: /^Ask the assistant/ }).click();
  await messages.first().waitFor();
  // Finding the field among so many messages would take longer than the measured keystroke, so it
  // gets the focus first.
  await chat(visit).getByRole('textbox').focus();
  if ((await messages.count()) > messageCount) return;
  const stored: string = await page.evaluate(
    "sessionStorage.getItem('vandrel.app.help.conversation')",
  );
  const { id } = JSON.parse(stored);
  const cookies = await page.context().cookies();
  const token = cookies.find(({ name }) => name === 'XSRF-TOKEN')!.value;
  for (let index = 0; index < messageCount / 2; index += 1) {
    const address = new URL(`/chat-rem/conversations/${id}/activities/${index}`, page.url());
    await page.request.put(address.href, {
      data: { type: 'message', text: `Thank you for answer ${index}` },
      headers: { 'x-xsrf-token': token },
    });
  }
  await messages.nth(messageCount).waitFor({ state: 'attached' });
}

const action = benchActionFactory('admin', atHome);

export const actions = [
  action('Help opens beside the dashboard', 1, open, close),
  action('The articles of a topic', 0.5, async (visit) => {
    await help(visit).getByRole('button', { name: 'Running payroll' }).click();
    await help(visit)
      .getByRole('button', { name: /^Submit the payroll/ })
      .waitFor();
  }),
  action('A letter in the search', 0.2, (visit) => search(visit).press('a')),
  action(
    'A letter to the assistant, below 500 messages',
    0.2,
    ({ page }) => page.keyboard.press('a'),
    inChat,
  ),
];
