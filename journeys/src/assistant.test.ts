import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  endSession,
  expectAccessible,
  heading,
  openFromNavigation,
  phoneSize,
  removeServiceConditions,
  signedInPage,
  signIn,
  visitorPage,
} from './walk';

const chat = (page: Page) => page.getByRole('dialog', { name: 'Assistant' });
const help = (page: Page) => page.getByRole('complementary', { name: 'Help' });
const touchPhone = { ...phoneSize, hasTouch: true };

async function openAssistant(username = 'employee') {
  const page = await signedInPage(username);
  await button(page, 'Ask the assistant').click();
  await chat(page)
    .getByText(/^Hello \w+!/)
    .waitFor();
  return page;
}
async function sendMessage(chatWindow: Locator, text: string) {
  await chatWindow.getByRole('textbox').fill(text);
  await chatWindow.getByRole('textbox').press('Enter');
}
const chooseFiles = (page: Page, ...names: string[]) =>
  chat(page)
    .locator('input[type=file]')
    .setInputFiles(
      names.map((name) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF') })),
    );

test('An employee gets a check stub from the assistant, reloads, reaches an agent and sends a file', async () => {
  const page = await openAssistant();
  await sendMessage(chat(page), 'My last check stub, please');
  const answer = await page.request.get('/payroll-rem/checkstubs?caid=A10071&own=true');
  const { data } = await answer.json();
  const [latestStub] = data;
  const netPay = Number(latestStub.netPayAmount).toLocaleString('en-US', {
    style: 'currency',
    currency: 'USD',
  });
  await chat(page).getByRole('cell', { name: netPay }).first().waitFor();
  await expectAccessible(page);

  await page.reload();
  await button(page, 'Ask the assistant').click();
  await chat(page).getByRole('cell', { name: netPay }).first().waitFor();
  await button(page, 'Talk to a person').click();
  await chat(page).getByText('Ines has joined').waitFor();
  await chooseFiles(page, 'license.pdf', 'infected.pdf');
  await button(page, 'Send').click();
  await chat(page).getByText('I’ve received “license.pdf”').waitFor();
  await chat(page).getByText('We found a virus').waitFor();
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    button(page, 'View license.pdf').click(),
  ]);
  expect(file.suggestedFilename()).toBe('license.pdf');
  await expectAccessible(page);

  await chat(page).getByRole('link', { name: 'See all details' }).click();
  await heading(page, 'Pay').waitFor();
  await expect.poll(() => chat(page).isVisible()).toBe(true);
});

test('Unsent chat messages are resent in order, unread ones are counted, and the user learns if no agent is free', async () => {
  const page = await openAssistant();
  await addServiceCondition(page, { address: '/activities/', status: 503 });
  for (const text of ['Thanks for one', 'Thanks for two']) await sendMessage(chat(page), text);
  await expect.poll(() => button(page, 'Send again').count()).toBe(2);
  await expectAccessible(page);
  await removeServiceConditions(page);
  await button(page, 'Send again').first().click();
  await button(page, 'Close').click();
  await button(page, /Ask the assistant.*2 unread messages/).click();
  const ownMessages = chat(page).locator('[data-from=user]');
  await expect.poll(() => ownMessages.count()).toBe(2);
  const texts = await ownMessages.allTextContents();
  expect(texts.join()).toMatch(/one.*two/);

  await button(page, 'Talk to a person').click();
  await button(page, 'End chat').click();
  await chat(page).getByText('Ines has left').waitFor();
  await button(page, 'Talk to a person').click();
  await chat(page).getByText('No one is available right now', { exact: true }).waitFor();
});

test('An ended session asks for the sign-in once, and a new chat message is sent after it', async () => {
  const page = await openAssistant();
  const question = page.getByRole('dialog', { name: 'Sign in to continue' });
  await endSession(page);
  await question.waitFor();
  await page.keyboard.press('Escape');
  await chat(page).getByText('You’re signed out').waitFor();
  // Longer than the interval in which the page checks the session.
  await page.waitForTimeout(6000);
  expect(await question.count()).toBe(0);
  await sendMessage(chat(page), 'Thanks');
  await question.waitFor();
  await signIn(page, 'employee');
  await chat(page).getByText('You’re welcome!').waitFor();
  await expect.poll(() => chat(page).getByText('Thanks', { exact: true }).count()).toBe(1);
  await chat(page).getByText('You’re signed out').waitFor({ state: 'hidden' });
});

test('The chat window can be moved by keyboard, and Escape returns it to its place', async () => {
  const page = await openAssistant();
  const leftEdge = async () => {
    const box = await chat(page).boundingBox();
    return box!.x;
  };
  const usualLeftEdge = await leftEdge();
  await chat(page).focus();
  await page.keyboard.press('Enter');
  await page.keyboard.press('Shift+Tab');
  await expect.poll(leftEdge).toBeLessThan(100);
  await page.keyboard.press('Escape');
  await expect.poll(leftEdge).toBe(usualLeftEdge);
  await page.keyboard.press('Enter');
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Enter');
  await openFromNavigation(page, 'Time');
  await expect.poll(leftEdge).toBeLessThan(100);
});

test('The chat window is fully visible when it reopens, wherever it was dragged while minimized', async () => {
  const page = await openAssistant();
  const distanceBelowWindow = async () => {
    const { y, height } = (await chat(page).boundingBox())!;
    return y + height - page.viewportSize()!.height;
  };
  await button(page, 'Minimize').click();
  const { x, y } = (await page.locator('#chatbot-drag-handle').boundingBox())!;
  await page.mouse.move(x + 5, y + 5);
  await page.mouse.down();
  await page.mouse.move(600, 700, { steps: 5 });
  await page.mouse.up();
  await expect.poll(distanceBelowWindow).toBeGreaterThan(-200);
  await button(page, 'Show the conversation').click();
  await expect.poll(distanceBelowWindow).toBeLessThanOrEqual(0);
  await chat(page).getByRole('button', { name: 'Close' }).click();
  await page.setViewportSize({ width: 1000, height: 500 });
  await button(page, 'Ask the assistant').click();
  await expect.poll(distanceBelowWindow).toBeLessThanOrEqual(0);
});

test('On a phone, the assistant fills the screen and can open the page it suggests', async () => {
  const page = await signedInPage('employee', { path: '/?lang=es', ...touchPhone });
  await button(page, /men/i).click();
  await button(page, 'Preguntar al asistente').click();
  const spanishChat = page.getByRole('dialog', { name: 'Asistente' });
  await sendMessage(spanishChat, 'vacaciones');
  await expect.poll(() => spanishChat.boundingBox()).toMatchObject({ width: 390 });
  await button(page, 'Llevarme allí').waitFor();
  await expectAccessible(page);
  await button(page, 'Llevarme allí').click();
  await spanishChat.waitFor({ state: 'hidden' });
});

test('The assistant helps with the sign-in, and starts a separate chat once the user is signed in', async () => {
  const page = await visitorPage();
  await button(page, 'Help').click();
  await help(page).getByText('Having trouble signing in?').waitFor();
  await sendMessage(help(page), 'I forgot my password');
  await help(page).getByText('Enter the code').waitFor();
  await expectAccessible(page);
  await expect.poll(() => page.locator('#username').isVisible()).toBe(true);
  await signIn(page, 'employee');
  await button(page, 'Ask the assistant').click();
  await chat(page).getByText('Hello Marisol!').waitFor();
  expect(await chat(page).getByText('password').count()).toBe(0);
});
